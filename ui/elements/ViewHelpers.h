#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "framework/core/BaseBehaviour.h"

// Small components for views.
namespace Bramblewick {

// Hides a part of a canvas while it is off the screen; looked at ten times a second.
class RectTransformCameraCull : public BaseBehaviour {
public:
    bool activateOnAwake = false;
    void Activate();
    void Deactivate();
    COMPONENT(RectTransformCameraCull, BaseBehaviour)
    REFLECT(activateOnAwake)
protected:
    void OnAwake() override {
        if (activateOnAwake)
            Activate();
    }

private:
    Engine::Routine Watch();
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::RoutineHandle checkVisibilityRoutine;
};

// A texture and a colour for one renderer; its material stays as it is for the others.
class RendererMaterialHandler : public BaseBehaviour {
public:
    Engine::Link<Engine::Renderer> objectRenderer{this};
    Engine::SpriteRef objectTexture;
    std::string texturePropertyName;  // empty: "_MainTex"
    Engine::Color objectColor;
    std::string colorPropertyName;  // empty: "_Color"
    void CheckMaterial();           // applies both
    void ApplyTexture();
    void ApplyColor();
    void SetTexture(Engine::SpriteRef texture) {
        objectTexture = std::move(texture);
        ApplyTexture();
    }
    COMPONENT(RendererMaterialHandler, BaseBehaviour)
    REFLECT(objectRenderer, objectTexture, texturePropertyName, objectColor, colorPropertyName)
protected:
    void OnEnable() override {
        BaseBehaviour::OnEnable();
        CheckMaterial();
    }
};

class LookAtCamera : public Engine::Component {  // faces as the main camera does
public:
    void Face();  // now, instead of at the end of this frame
    COMPONENT(LookAtCamera, Engine::Component)
protected:
    void OnLateUpdate() override { Face(); }
};

class YLockedSprite : public Engine::Component {  // follows another object at a height of its own
public:
    Engine::Link<Engine::SceneObject> parent{this};
    float lockedYPos = 0;
    Engine::Vec3 offset{0, 0, 0};
    COMPONENT(YLockedSprite, Engine::Component)
    REFLECT(parent, lockedYPos, offset)
protected:
    void OnUpdate() override;
};

// A line below a text, as long as its words are in the player's language.
class Underline : public Engine::Component {
public:
    COMPONENT(Underline, Engine::Component)
protected:
    void OnLateUpdate() override;
};

// Keeps its object, on a canvas, over a place in the world: names and bubbles keep their size at any zoom. Without an
// anchor it stays where it is.
class FollowsWorld : public Engine::Component {
public:
    Engine::Link<Engine::SceneObject> anchor{this};
    Engine::Vec3 offset{0, 0, 0};     // from the anchor, in the world: above a head
    Engine::Vec2 canvasOffset{0, 0};  // on the screen, in the canvas's units
    void Follow();                    // now, instead of later in this frame
    // An anchor that the code has at hand. The label ends with it.
    void Follow(Engine::SceneObject& what) {
        given = &what;
        hasGiven = true;
        Follow();
    }
    COMPONENT(FollowsWorld, Engine::Component)
    REFLECT(anchor, offset, canvasOffset)
protected:
    void OnLateUpdate() override { Follow(); }

private:
    Engine::Ptr<Engine::SceneObject> given;
    bool hasGiven = false;
};

// How often a second the picture is renewed, for developers; one in the whole program.
class FPSCounter : public Engine::Component {
public:
    COMPONENT(FPSCounter, Engine::Component)
protected:
    void OnAwake() override;
    void OnUpdate() override;

private:
    int framesCounter = 0;
    double startTime = 0;
    float fpsValue = 0;
};

}
