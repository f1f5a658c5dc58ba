#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"

// Pictures that cameras draw beside the frame: shadows, outlines, masks. A world without a picture has none of them.
// Not placed yet: windows use ui/Blur.h and ui/Blackout.h.
namespace Bramblewick {

// Draws what its camera sees as shadows on the ground, the plane y = 0, into the camera's target. A camera without one
// gets one of the screen's size.
class ShadowCamera : public Engine::Component {
public:
    Engine::Link<Engine::SceneObject> lightTransform{this};  // shines along its z axis
    Engine::Color shadowColor{0, 0, 0, 1};
    bool isBlurEnabled = false;
    // Lays the world flat along the light. False, and nothing changed, for light that never meets the ground.
    static bool SetUpShadowMatrix(Engine::Camera& shadowCamera, Engine::Vec3 lightDirection);
    void RebakeShadowMap();
    COMPONENT(ShadowCamera, Engine::Component)
    REFLECT(lightTransform, shadowColor, isBlurEnabled)
protected:
    void OnStart() override;
    void OnLateUpdate() override { RebakeShadowMap(); }

private:
    Engine::Self<Engine::Camera> camera{this};
};

// Lays the mask over its camera's picture.
class OutlinePostEffect : public Engine::Component {
public:
    Engine::MaterialPtr maskMaterial;  // null: the mask as it is
    std::shared_ptr<Engine::RenderTarget> mask;
    const Engine::MaterialPtr& MaskMaterial() const { return maskMaterial; }
    COMPONENT(OutlinePostEffect, Engine::Component)
    REFLECT(maskMaterial)
protected:
    void OnEnable() override;
    void OnDisable() override { camera->onDrawn.Remove(this); }

private:
    Engine::Self<Engine::Camera> camera{this};
};

// A soft rim around all that its camera sees.
class OutlineCamera : public Engine::Component {
public:
    Engine::Color color;
    float displacement = 0;  // how far the rim stands out, in units of the world
    std::shared_ptr<Engine::RenderTarget> targetTexture;
    void Regenerate();
    COMPONENT(OutlineCamera, Engine::Component)
    REFLECT(color, displacement)
protected:
    void OnLateUpdate() override { Regenerate(); }

private:
    Engine::Self<Engine::Camera> camera{this};
    Engine::Self<OutlinePostEffect> postEffect{this};
};

// Shows its object's mesh a second time, ten units further along z, on the layer of outlines.
class OutlinedObject : public Engine::Component {
public:
    static constexpr int layer = 1;
    Engine::MaterialPtr material;
    COMPONENT(OutlinedObject, Engine::Component)
    REFLECT(material)
protected:
    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override {
        if (copy)
            copy->object().Destroy();
    }

private:
    Engine::Self<Engine::MeshRenderer> mesh{this};
    Engine::Ptr<Engine::MeshRenderer> copy;
};

// Shows its camera's picture through a material: paler, greyer, brighter.
class StaticDOF : public Engine::Component {
public:
    Engine::MaterialPtr material;
    COMPONENT(StaticDOF, Engine::Component)
    REFLECT(material)
protected:
    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override { camera->onDrawn.Remove(this); }

private:
    Engine::Self<Engine::Camera> camera{this};
    std::shared_ptr<Engine::RenderTarget> picture;
    bool isTaking = false;  // the picture, which must not hold itself
};

// Leaves its camera's picture as it is; cameras that carry it load.
class GaussianBlur : public Engine::Component {
public:
    COMPONENT(GaussianBlur, Engine::Component)
};

// A mask of what stays bright while the rest is darkened: white on black. F11 renews it.
class DarkeningPostEffect : public BaseBehaviour {
public:
    static constexpr int notDarkenedLayer = 8;
    std::shared_ptr<Engine::RenderTarget> rt;
    void Init();
    void UpdateDarkeningMask();
    COMPONENT(DarkeningPostEffect, BaseBehaviour)
protected:
    void OnAwake() override { Init(); }
    void OnUpdate() override;

private:
    Engine::Self<Engine::Camera> camera{this};
};

}
