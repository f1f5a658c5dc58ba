#pragma once
#include "engine/anim/Animator.h"
#include "engine/render/Particles.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/SceneObjectPool.h"

// Small components with which templates, animations and views start effects without code of their own.
namespace Bramblewick {

// By the events of an animation's clip: {"event": "PlayParticles", "argument": "dust"}; also Pause, Stop and Clear.
class AnimationEventParticlePlayer : public Engine::Component, public Engine::IAnimationEvents {
public:
    struct Item {
        std::string key;
        Engine::Link<Engine::ParticleSystem> particleSystem;
        REFLECT(key, particleSystem)
    };
    std::vector<Item> particles;  // the first of a key counts
    void PlayParticles(std::string_view key);
    void PauseParticles(std::string_view key);  // like StopParticles: those that live end their lives
    void StopParticles(std::string_view key);
    void ClearParticles(std::string_view key);
    void OnAnimationEvent(const std::string& name, const std::string& argument) override;
    COMPONENT(AnimationEventParticlePlayer, Engine::Component, Engine::IAnimationEvents)
    REFLECT(particles)
private:
    Engine::ParticleSystem* Find(std::string_view key, const char* what);
};

class ManualParticleEmitter : public Engine::Component {  // each plays once
public:
    struct ParticleSystemInfo {
        Engine::Link<Engine::ParticleSystem> particleSystem;
        REFLECT(particleSystem)
    };
    std::vector<ParticleSystemInfo> particleSystems;
    void Emit();
    COMPONENT(ManualParticleEmitter, Engine::Component)
    REFLECT(particleSystems)
};

class FxBackMatch3 : public Engine::Component {
public:
    std::vector<Engine::Link<Engine::ParticleSystem>> fxList;
    void PlayFX() {
        for (auto& fx : fxList)
            fx->Play(false);
    }
    COMPONENT(FxBackMatch3, Engine::Component)
    REFLECT(fxList)
};

class FxPlayStart : public Engine::Component {
public:
    Engine::Link<Engine::ParticleSystem> ps{this};
    void PlayFX() { ps->Play(); }
    COMPONENT(FxPlayStart, Engine::Component)
    REFLECT(ps)
};

class ScreenSpaceFXController : public Engine::Component {  // not placed yet
public:
    std::vector<Engine::Link<Engine::ParticleSystem>> upgradeAnimalParticles;
    void PlayUpgradeEffect() {
        for (auto& fx : upgradeAnimalParticles)
            fx->Emit(100);
    }
    COMPONENT(ScreenSpaceFXController, Engine::Component)
    REFLECT(upgradeAnimalParticles)
};

class DestroyAfterDelay : public Engine::Component {
public:
    bool activateOnStart = false;
    float delay = 2;  // seconds; 0 or less destroys nothing
    void Activate(float seconds) {
        if (seconds > 0)
            DoAfterDelay(seconds, [this] { object().Destroy(); });
    }
    COMPONENT(DestroyAfterDelay, Engine::Component)
    REFLECT(activateOnStart, delay)
protected:
    void OnStart() override {
        if (activateOnStart)
            Activate(delay);
    }
};

// A prop from the pool, shown where mainTransform is. Its animator's reports also reach the components beside this one.
class AnimationObjectCreator : public BaseBehaviour {
public:
    std::string keyPool;  // its template
    Engine::Link<Engine::SceneObject> mainTransform{this};
    virtual void CreateObject();  // sets its trigger "Show"
    virtual void DeleteObject();  // for one that should play out, set "Hide" and call this when it has finished
    Engine::SceneObject* CurrentObject() const { return current.get(); }
    Engine::Animator* CurrentObjectAnimator() const { return currentAnimator.get(); }
    COMPONENT(AnimationObjectCreator, BaseBehaviour)
    REFLECT(keyPool, mainTransform)
private:
    Engine::Dependency<SceneObjectPool> objectPool{this};
    Engine::Ptr<Engine::SceneObject> current;
    Engine::Ptr<Engine::Animator> currentAnimator;
};

}
