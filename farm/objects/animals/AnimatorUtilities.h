#pragma once
#include "engine/anim/Animator.h"
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/TypeReference.h"

// How scripts start animations, and animations tell scripts of their events.
namespace Lodestar {

// Wants the events of the animations below it.
struct IAnimEventCatcher {
    virtual void CatchEvent(const std::string& eventName) = 0;
};

// Beside an animator: hands its clips' events "RaiseEvent" to the nearest catcher among the objects above.
class AnimEventHelper : public LodestarBehaviour, public Engine::IAnimationEvents {
public:
    void RaiseEvent(const std::string& eventName);
    void OnAnimationEvent(const std::string& name, const std::string& argument) override {
        if (name == "RaiseEvent")
            RaiseEvent(argument);
    }
    COMPONENT(AnimEventHelper, LodestarBehaviour, Engine::IAnimationEvents)
};

// Moves objects into others at the start, such as a hat onto a moving head; they keep their local placement.
class AnimEmbedObjectsHelper : public LodestarBehaviour {
public:
    struct EmbeddedObject {
        std::string name;
        Engine::Link<Engine::SceneObject> targetObj, embededObj;
        REFLECT(name, targetObj, embededObj)
    };
    std::vector<EmbeddedObject> objects;  // up to the first one that isn't whole
    void EmbedObjects();
    COMPONENT(AnimEmbedObjectsHelper, LodestarBehaviour)
    REFLECT(objects)
protected:
    void OnStart() override { EmbedObjects(); }
};

}

namespace Bramblewick {

enum class AnimatorParameterType : std::int32_t { Float = 1, Int = 3, Bool = 4, Trigger = 9 };
ENUM(AnimatorParameterType, Float, Int, Bool, Trigger)

// Written beside an animator's state or group: sets parameters as it is entered and left. Leaving resets triggers.
class AnimParameterModifier : public Engine::StateBehaviour {
public:
    struct AnimatorParameter {
        AnimatorHash hash;
        AnimatorParameterType type = AnimatorParameterType::Trigger;
        bool defaultBool = false;
        float defaultFloat = 0;
        int defaultInt = 0;
        REFLECT(hash, type, defaultBool, defaultFloat, defaultInt)
    };
    std::vector<AnimatorParameter> onEnterMods, onExitMods;
    REFLECT(onEnterMods, onExitMods)
    void OnStateEnter(Engine::Animator& animator, const State&) override { Apply(animator, onEnterMods, true); }
    void OnStateExit(Engine::Animator& animator, const State&) override { Apply(animator, onExitMods, false); }
    void OnGroupEnter(Engine::Animator& animator) override { Apply(animator, onEnterMods, true); }
    void OnGroupExit(Engine::Animator& animator) override { Apply(animator, onExitMods, false); }

private:
    static void Apply(Engine::Animator& animator, const std::vector<AnimatorParameter>& parameters, bool enter);
};

// ---- what lies over an animal's own motion, such as its sleep ----
class AdditiveAnimation : public Engine::Component {
public:
    virtual void Play() { animator->SetTrigger("Start"); }
    virtual void Stop() { animator->SetTrigger("Stop"); }
    COMPONENT(AdditiveAnimation, Engine::Component)
protected:
    Engine::Self<Engine::Animator> animator{this};
};

class SleepAnimation : public AdditiveAnimation {
public:
    AnimatorHash startSleepTrigHash{"Start"}, stopSleepTrigHash{"Stop"}, cycleOffsetFloatHash{"CycleOffset"};
    float cycleOffsetStep = 0;  // between one animator and the next, so that they don't move as one
    std::vector<Engine::Link<Engine::Animator>> controlledAnimators;
    bool renderersDefaultState = false;
    std::vector<Engine::Link<Engine::Renderer>> controlledRenderers;  // seen only while it plays
    void Play() override;
    void Stop() override;
    COMPONENT(SleepAnimation, AdditiveAnimation)
    REFLECT(startSleepTrigHash, stopSleepTrigHash, cycleOffsetFloatHash, cycleOffsetStep, controlledAnimators,
        renderersDefaultState, controlledRenderers)
protected:
    void OnAwake() override { ShowRenderers(renderersDefaultState); }

private:
    void ShowRenderers(bool shown) {
        for (auto& renderer : controlledRenderers)
            renderer->SetEnabled(shown);
    }
};

class AdditiveAnimationDB : public BaseSettingsAsset {
public:
    struct Element {
        std::string key, sceneObject;
        REFLECT(key, sceneObject)
        RENAMED(sceneObject, "template")
    };
    std::vector<Element> elements;
    REFLECT(elements)
};

// Each direct child of its object that is named like a key of the AdditiveAnimationDB gets that animation.
class AdditiveAnimationsManager : public Engine::Component {
public:
    void Init();  // by the owner, each time it is shown: only the newest are played
    void Play(std::string_view key);
    void Stop(std::string_view key);
    COMPONENT(AdditiveAnimationsManager, Engine::Component)
private:
    AdditiveAnimation* Find(std::string_view key) const;  // nullptr with a warning
    std::map<std::string, Engine::Ptr<AdditiveAnimation>, std::less<>> animations;
};

// Holds an animator at one moment of one state: for pictures.
class AnimalPoseController : public BaseBehaviour {
public:
    Engine::Link<Engine::Animator> animator{this};
    std::string animationClip = "Happy";
    float time = 0;  // 0..1
    void UpdatePose();
    void ResetPose();
    COMPONENT(AnimalPoseController, BaseBehaviour)
    REFLECT(animator, animationClip, time)
};

}
