#pragma once
#include "engine/anim/Animator.h"
#include "farm/world/AnimatorStates.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Callback.h"
#include "kinds/AnimalArchetype.h"
#include "kinds/AnimalType.h"
#include <any>

namespace Bramblewick::Farm::Animals {

using MapObjects::Animals::AnimalBehaviour;
class AnimalAnimator;
class AnimalAnimationSequence;

// A way to do what an animal is asked for: which states of its animator play, when it has ended, and how it lets go.
class AnimalAnimatorBehaviour {
public:
    virtual ~AnimalAnimatorBehaviour() = default;
    AnimalAnimator* Animator = nullptr;
    Callback<> OnStarted, OnComplete, OnKill;  // of who asked for it
    AnimalBehaviour Type = AnimalBehaviour::None;

    virtual bool IsComplete() const { return complete; }      // may be replaced at once
    virtual void Enter(bool instantly) = 0;                   // instantly: without waiting for the present state's end
    virtual void Exit(std::function<void()> onComplete) = 0;  // the next one begins when it is called
    virtual void Kill() = 0;
    virtual void OnStateEntered(AnimalAnimatorState) {}
    virtual void OnStateExited(AnimalAnimatorState) {}
    virtual void OnStateFinished(AnimalAnimatorState) {}

protected:
    bool complete = false;
};

// What a behaviour hears besides while the player cares for its animal.
class AnimalAnimatorInteractionBehaviour {
public:
    virtual ~AnimalAnimatorInteractionBehaviour() = default;
    virtual void OnAnimalZoomedIn() {}
    virtual void OnAnimalZoomedOut() {}
    virtual void OnInteractionStarted(const std::any& /*data*/) {}  // one stroke
    virtual void OnInteractionStopped(bool /*isFinished*/) {}       // true: all is done
};
using AnimalAnimatorInteractionBehaviourProxy = AnimalAnimatorInteractionBehaviour;  // for all others: does nothing

enum class BehaviourType : std::int32_t { Simple = 1, RandomState, Sequential, ThreeStage, Custom, TwoStage };
ENUM(BehaviourType, Simple, RandomState, Sequential, ThreeStage, Custom, TwoStage)

struct BehaviourData {
    AnimalBehaviour Behaviour{};
    BehaviourType Type{};
    std::vector<AnimalAnimatorState> Animations;
    REFLECT(Behaviour, Type, Animations)
    std::shared_ptr<AnimalAnimatorBehaviour> GenerateBehaviour(Info::AnimalType animal) const;
};

// How each kind of animal does what it is asked for: "GameDesign/AnimalBehaviours". The first item that says it counts.
class AnimalAnimatorBehavioursDB : public BaseSettingsAsset {
public:
    struct Item {
        Info::AnimalArchetype kinds{};  // whose ways these are; None: everybody's
        std::vector<BehaviourData> behaviours;
        REFLECT(kinds, behaviours)
    };
    std::vector<Item> items;
    REFLECT(items)
    std::vector<const BehaviourData*> GetBehaviours(Info::AnimalType type) const;  // one for each that it can do
};

// Between an animal's mind and its body. It is asked for behaviours, not for states.
class AnimalAnimator : public BaseBehaviour,
                       public Engine::StateReporter::IStateEnterHandler,
                       public Engine::StateReporter::IStateExitHandler,
                       public Engine::StateReporter::IStateFinishedHandler {
public:
    Engine::Event<AnimalAnimatorState> AnimationEntered, AnimationExited, AnimationFinished;

    AnimalAnimator();
    void Init(Info::AnimalType type);  // once; a body serves only animals of one kind
    // Not instantly: when the present one has played out. One that plays already only gets the new callbacks, unless
    // forciblyEnter. instantlyDeferredEnter: what waited begins at once then.
    void PlayBehaviour(AnimalBehaviour kind, bool instantly, Callback<> onBehaviorChanged = {},
        Callback<> onBehaviorFinished = {}, Callback<> onBehaviourKilled = {}, bool forciblyEnter = false,
        bool instantlyDeferredEnter = false);
    void PlayBehaviour(std::shared_ptr<AnimalAnimatorBehaviour> behaviour, bool instantly, Callback<> onBehaviorChanged,
        Callback<> onBehaviorFinished, Callback<> onBehaviourKilled, bool forciblyEnter, bool instantlyDeferredEnter);
    std::shared_ptr<AnimalAnimationSequence> CreateSequence();
    void PlaySequence(std::shared_ptr<AnimalAnimationSequence> sequence);

    // normalizedTime: where to begin, 0 to 1. Without it, a state that plays already isn't begun again.
    void Play(AnimalAnimatorState state, std::optional<float> normalizedTime = {});
    void Play(AnimalAnimatorState state, PlayerInteractionState phase);  // Eating and Start: "EatingStart"
    void SetActiveStateFlag(AnimalAnimatorState state);
    void SetInteractionStateFlag(PlayerInteractionState phase);
    bool HasClip(AnimalAnimatorState state) const;  // its kind can do that

    AnimalAnimatorBehaviour& CurrentBehaviour() const { return *current; }
    AnimalAnimatorInteractionBehaviour& InteractionBehaviour() { return *interaction; }
    Engine::Animator& Animator() const { return *animator; }

    void OnStateEntered(int nameHash) override;
    void OnStateExited(int nameHash) override;
    void OnStateFinished(int nameHash) override;

    COMPONENT(AnimalAnimator, BaseBehaviour, Engine::StateReporter::IStateEnterHandler,
        Engine::StateReporter::IStateExitHandler, Engine::StateReporter::IStateFinishedHandler)

private:
    Dependency<AnimalAnimatorBehavioursDB> behavioursDB{this};
    Engine::Self<Engine::Animator> animator{this};
    std::map<AnimalBehaviour, std::shared_ptr<AnimalAnimatorBehaviour>> loadedBehaviours;
    std::shared_ptr<AnimalAnimatorBehaviour> current;  // never none
    AnimalAnimatorInteractionBehaviourProxy proxy;
    AnimalAnimatorInteractionBehaviour* interaction = &proxy;
    Info::AnimalType animalType{};
    bool initialized = false;
};

}
