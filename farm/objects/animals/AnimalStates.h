#pragma once
#include "engine/base/Math.h"
#include "framework/core/Callback.h"
#include "framework/core/StateMachine.h"

namespace Bramblewick::Wishes {
class WishInteractor;
}

// What an animal is about, and how it answers to whatever happens to it.
namespace Bramblewick::Farm::MapObjects::Animals {

class FarmAnimalView;

enum class AnimalStateMachineEvent : std::int32_t {
    SelectAnimal,
    DeselectAnimal,
    SetRunToPosition,
    SetMoveToPosition,
    SuspendMoving,
    ReachPosition,
    SetPhraseToSay,
    CompletePhrase,
    CanNotSayPhrase,
    StartZoomIn,
    StartZoomOut,
    CompleteZoomOut,
    StartInteractions,
    CompleteInteractions,
    StartInteraction,
    CompleteInteraction,
    StartEvolution,
    CompleteEvolution,
    StartHappiness,
    CompleteHappiness,
    StartSleeping,
    StartAwakening,
    CompleteAwakening,
    StartInBranches
};

// What comes with an event goes on to the state that it leads to.
namespace Args {
struct StaticEventArgs {
    bool isInstantStartEnter = true, isInstantDeferredEnter = true;
};
struct SelectionEventArgs {};
struct MovingEventArgs {
    Engine::Vec3 Position{0};
    Callback<> OnFinished;
    bool IsRepath = false;
};
struct RepathWaitingArgs {};
struct LookingEventArgs {
    std::string TextKey;
    Callback<> OnFinish;
};
struct ZoomingInEventArgs {
    Wishes::WishInteractor* Interactor = nullptr;
};
struct ZoomingOutEventArgs {};
struct InteractionsEventArgs {
    std::any Data;
};
struct InteractionEventArgs {
    std::any Data;
};
struct InteractionsCompletionEventArgs {};
struct EvolutionEventArgs {};
struct HappinessEventArgs {};
struct SleepingEventArgs {};
struct AwakeningEventArgs {
    bool ByPlayer = false;
};
}

class AnimalStateMachine : public StateMachine<AnimalStateMachineEvent> {
public:
    explicit AnimalStateMachine(FarmAnimalView& view);
    void PlayDefaultState() { CurrentState()->OnStart(Args::StaticEventArgs{}); }
    void BeginCare(Wishes::WishInteractor& wish);  // whatever it is about
    bool IsIdle() const;
    void StopWaiting();             // for its way to go on: there is none
    bool IsOnItsWay() const;        // walks or runs
    std::string StateName() const;  // "Sleeping": for tests and developers
};

}
