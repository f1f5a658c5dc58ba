#pragma once
#include "engine/anim/Animator.h"
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"

namespace Engine {
class ParticleSystem;
}
namespace Bramblewick::Triggers {
class TriggerSystem;
}

// What belongs to brambles and goes with them.
namespace Bramblewick::Farm::MapObjects::Buildings {

class BuildingBlockerView;

// A flower elsewhere in the scene that lies in the brambles' shadow until they go.
class BlockerFlowerView : public BaseBehaviour {
public:
    COMPONENT(BlockerFlowerView, BaseBehaviour)
    REFLECT(blockerFlowerName, shadowColor, simpleColor)
protected:
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

private:
    void Tint(Engine::Color color);
    std::string blockerFlowerName;
    Engine::Color shadowColor{0.6f, 0.75f, 0.7f, 1}, simpleColor;
    Engine::Ptr<BuildingBlockerView> blockerView;
    Engine::Ptr<Engine::Renderer> blockerFlower;
};

// Mist over a land that is still closed. It draws back once the first lesson is over.
class BlockerFogView : public BaseBehaviour {
public:
    virtual void ChangeFogPosition();
    COMPONENT(BlockerFogView, BaseBehaviour)
    REFLECT(fog, firstPosition, secondPosition, additiveFog)
protected:
    void OnStart() override { ChangeFogPosition(); }

private:
    Engine::Link<Engine::SceneObject> fog{this}, additiveFog{this};
    Engine::Vec3 firstPosition{0}, secondPosition{0};  // from this object: each land has its own
    Dependency<Triggers::TriggerSystem> triggers{this};
};

class BushesBuildingView : public BaseBehaviour {
public:
    void StartAnimation() { animator->SetTrigger("Start"); }
    COMPONENT(BushesBuildingView, BaseBehaviour)
private:
    Engine::Self<Engine::Animator> animator{this};
};

// By an event of the clearing animation: {"call": "PlayClearParticles"}. The particles outlive their object.
class ClearableBuildingEffects : public Engine::Component, public Engine::IAnimationEvents {
public:
    void PlayClearParticles();
    void OnAnimationEvent(const std::string& name, const std::string&) override {
        if (name == "PlayClearParticles")
            PlayClearParticles();
    }
    COMPONENT(ClearableBuildingEffects, Engine::Component, Engine::IAnimationEvents)
    REFLECT(clearParticleSystem)
private:
    Engine::Link<Engine::ParticleSystem> clearParticleSystem{this};
};

}
