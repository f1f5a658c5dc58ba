#include "farm/objects/animals/AnimalBehaviours.h"
#include "farm/world/Vocabulary.h"
#include "framework/core/Log.h"

// How animals are fed, brushed and played with. Each kind's animator has the same phases; the behaviours differ in
// which of them follow from a stroke of the player, and what ends the whole.
namespace Bramblewick::Farm::Animals {

namespace {

using State = AnimalAnimatorState;
using Phase = PlayerInteractionState;

class InteractionBehaviour : public AnimalAnimatorBehaviour, public AnimalAnimatorInteractionBehaviour {
public:
    InteractionBehaviour(State base, Phase last) : state(base), lastPhase(last) {}
    void Enter(bool) override {
        Animator->SetActiveStateFlag(state);
        Play(Phase::Blend);
        complete = false;
        OnStarted();
    }
    void Exit(Exiting onComplete) override {
        Animator->SetActiveStateFlag(State::BlendState);
        onExit = std::move(onComplete);
    }
    void Kill() override {
        if (std::exchange(complete, true))
            return;
        Animator->Play(State::BlendState);
        onExit = nullptr;
        OnKill();
    }
    void OnStateExited(State s) override {
        if (ToText(s) == ToText(state) + ToText(lastPhase))
            Complete();
    }

protected:
    void Play(Phase phase) { Animator->Play(state, phase); }
    void Play(Phase phase, Phase then) {
        Play(phase);
        Then(then);
    }
    void Then(Phase phase) { Animator->SetInteractionStateFlag(phase); }
    void Complete() {
        if (std::exchange(complete, true))
            return;
        auto exiting = std::exchange(onExit, nullptr);
        auto ended = OnComplete;  // the next one may be this one again
        if (!exitsFirst)
            ended();
        if (exiting)
            exiting();
        if (exitsFirst)
            ended();
    }
    State state;
    Phase lastPhase;          // the whole has ended when it is left
    bool exitsFirst = false;  // the next one begins before the caller hears of the end
    Exiting onExit;
};

class SixStage : public InteractionBehaviour {
public:
    explicit SixStage(State base) : InteractionBehaviour(base, Phase::StaticOut) { exitsFirst = true; }
    void Enter(bool instantly) override {
        isInteractionGoing = false;
        InteractionBehaviour::Enter(instantly);
    }
    void OnAnimalZoomedIn() override { Play(Phase::StaticIn, Phase::Static); }
    void OnAnimalZoomedOut() override { Play(Phase::StaticOut, Phase::Blend); }
    void OnInteractionStarted(const std::any&) override {
        if (!std::exchange(isInteractionGoing, true))
            Play(Phase::Start, Phase::Active);
    }
    void OnInteractionStopped(bool isFinished) override {
        isInteractionGoing = false;
        if (isFinished)
            Play(Phase::StaticOut, Phase::Blend);
        else
            Play(Phase::End, Phase::Static);
    }

private:
    bool isInteractionGoing = false;
};

class FourStage : public InteractionBehaviour {
public:
    explicit FourStage(State base, Phase last = Phase::End) : InteractionBehaviour(base, last) {}
    void OnAnimalZoomedIn() override { Play(Phase::Start, Phase::Static); }
    void OnAnimalZoomedOut() override { Play(Phase::End, Phase::Blend); }
    void OnInteractionStarted(const std::any&) override { Play(Phase::Active, Phase::Active); }
    void OnInteractionStopped(bool isFinished) override {
        if (isFinished)
            Play(lastPhase, Phase::Blend);
        else
            Then(Phase::Static);
    }
};

class DuckbillFeedBehaviour : public FourStage {
public:
    DuckbillFeedBehaviour() : FourStage(State::Eating, Phase::StaticOut) {}
    void OnAnimalZoomedIn() override { Play(Phase::StaticIn, Phase::Static); }
    void OnAnimalZoomedOut() override { Play(Phase::StaticOut, Phase::Blend); }
};

// Chews each bite to its end, whatever the player does meanwhile.
class HorseFeedBehaviour : public InteractionBehaviour {
public:
    HorseFeedBehaviour() : InteractionBehaviour(State::Eating, Phase::StaticOut) {}
    void Enter(bool instantly) override {
        isInteractionGoing = isInteractionComplete = false;
        InteractionBehaviour::Enter(instantly);
    }
    void OnAnimalZoomedIn() override { Play(Phase::StaticIn, Phase::Static); }
    void OnAnimalZoomedOut() override { Play(Phase::StaticOut, Phase::Static); }
    void OnInteractionStarted(const std::any&) override {
        if (isInteractionComplete)
            return;
        Then(Phase::Active);
        if (!std::exchange(isInteractionGoing, true) && LiftsItsHead())
            Play(Phase::Start);
    }
    void OnInteractionStopped(bool isFinished) override {
        if (isFinished) {
            isInteractionComplete = true;
            Then(Phase::StaticOut);
        } else if (isInteractionGoing)
            Then(Phase::End);
    }
    void OnStateEntered(State s) override {
        if (s == State::EatingStaticOut)
            Then(Phase::Blend);
    }
    void OnStateExited(State s) override {
        if (s == State::EatingActive) {
            isInteractionGoing = false;
            if (isInteractionComplete)
                Then(Phase::StaticOut);
            else
                Play(Phase::End, Phase::Static);
        }
        InteractionBehaviour::OnStateExited(s);
    }

protected:
    virtual bool LiftsItsHead() const { return true; }

private:
    bool isInteractionGoing = false, isInteractionComplete = false;
};

// The same, and takes the next bite without lifting its snout.
class PigFeedBehaviour : public HorseFeedBehaviour {
public:
    void OnAnimalZoomedOut() override {
        Play(Phase::StaticOut, Phase::Blend);
        Animator->SetActiveStateFlag(State::BlendState);
    }
    void OnStateFinished(State s) override { lastFinished = s; }

protected:
    bool LiftsItsHead() const override {
        return lastFinished != State::EatingStart && lastFinished != State::EatingActive;
    }

private:
    State lastFinished = State::BlendState;
};

class HorseWashBehaviour : public InteractionBehaviour {  // may be left at any time
public:
    HorseWashBehaviour() : InteractionBehaviour(State::Caressing, Phase::End) {}
    bool IsComplete() const override { return true; }
    void Exit(Exiting) override { Animator->SetActiveStateFlag(State::BlendState); }
    void Kill() override {
        Animator->Play(State::BlendState);
        OnKill();
    }
    void OnAnimalZoomedIn() override { Play(Phase::Static, Phase::Static); }
    void OnAnimalZoomedOut() override {
        Animator->SetActiveStateFlag(State::BlendState);
        Play(Phase::Blend, Phase::Blend);
    }
    void OnInteractionStarted(const std::any&) override { Then(Phase::Active); }
    void OnInteractionStopped(bool) override { Then(Phase::Static); }
    void OnStateExited(State) override {}
};

class PigCombBehaviour : public InteractionBehaviour {  // each stroke is enjoyed to its end
public:
    PigCombBehaviour() : InteractionBehaviour(State::Caressing, Phase::StaticOut) {}
    void Enter(bool instantly) override {
        Then(Phase::Blend);
        exitAfterAnimationEnd = mayLeave = false;
        InteractionBehaviour::Enter(instantly);
    }
    bool IsComplete() const override { return complete || mayLeave; }
    void OnAnimalZoomedIn() override { Play(Phase::StaticIn, Phase::Static); }
    void OnAnimalZoomedOut() override { Play(Phase::StaticOut, Phase::Blend); }
    void OnInteractionStarted(const std::any&) override {
        exitAfterAnimationEnd = false;
        Play(Phase::Active, Phase::Active);
    }
    void OnInteractionStopped(bool isFinished) override {
        exitAfterAnimationEnd = true;
        mayLeave = mayLeave || isFinished;
    }
    void OnStateFinished(State s) override {
        if (s == State::CaressingActive && std::exchange(exitAfterAnimationEnd, false))
            Play(Phase::Static, Phase::Static);
        else if (s == State::CaressingStaticOut)
            Complete();
    }
    void OnStateExited(State) override {}

private:
    bool exitAfterAnimationEnd = false, mayLeave = false;
};

class SheepPlayingBehaviour : public InteractionBehaviour {  // jumps for a ball, or misses it
public:
    SheepPlayingBehaviour() : InteractionBehaviour(State::Playing, Phase::StaticOut) { exitsFirst = true; }
    void Enter(bool instantly) override {
        interactionComplete = false;
        InteractionBehaviour::Enter(instantly);
    }
    void Exit(Exiting onComplete) override {
        InteractionBehaviour::Exit(std::move(onComplete));
        Play(Phase::StaticOut);
    }
    void OnAnimalZoomedIn() override { Play(Phase::StaticIn, Phase::Static); }
    void OnAnimalZoomedOut() override { Play(Phase::StaticOut, Phase::Blend); }
    void OnInteractionStarted(const std::any& data) override {
        auto* caught = std::any_cast<bool>(&data);
        Play(caught && !*caught ? Phase::End : Phase::Start, Phase::Static);
    }
    void OnInteractionStopped(bool isFinished) override {
        if (interactionComplete)
            return;
        interactionComplete = isFinished;
        if (isFinished)
            Play(Phase::StaticOut);
        else
            Then(Phase::Static);
    }

private:
    bool interactionComplete = false;
};

template <class T> std::shared_ptr<AnimalAnimatorBehaviour> Make() { return std::make_shared<T>(); }
template <class T, State state> std::shared_ptr<AnimalAnimatorBehaviour> Make() { return std::make_shared<T>(state); }

using Maker = std::shared_ptr<AnimalAnimatorBehaviour> (*)();
struct Row {
    Info::AnimalArchetype kind;
    Maker eating = nullptr, caressing = nullptr, playing = nullptr, growing = nullptr;
};
using enum Info::AnimalArchetype;
constexpr Maker sixStageFeed = Make<SixStage, State::Eating>, fourStageComb = Make<FourStage, State::Caressing>,
                fourStagePlay = Make<FourStage, State::Playing>;
constexpr Row rows[] = {
    {Dog},
    {Chicken, sixStageFeed, fourStageComb, Make<SheepPlayingBehaviour>},
    {Pig, Make<PigFeedBehaviour>, Make<PigCombBehaviour>, fourStagePlay},
    {Sheep, sixStageFeed, fourStageComb, Make<SheepPlayingBehaviour>},
    {Horse, Make<HorseFeedBehaviour>, Make<HorseWashBehaviour>, fourStagePlay, Make<HorseEvolutionBehaviour>},
    {Cow, sixStageFeed, fourStageComb, fourStagePlay},
    {Duckbill, Make<DuckbillFeedBehaviour>, fourStageComb, fourStagePlay},
    {Lemur, Make<DuckbillFeedBehaviour>, fourStageComb, fourStagePlay},
    {Parrot, Make<DuckbillFeedBehaviour>, fourStageComb, Make<SheepPlayingBehaviour>},
    {Lizard, Make<DuckbillFeedBehaviour>, fourStageComb, Make<SheepPlayingBehaviour>},
    {Turtle, Make<DuckbillFeedBehaviour>, fourStageComb, Make<SheepPlayingBehaviour>},
};

}

std::shared_ptr<AnimalAnimatorBehaviour> AnimalCustomBehavioursFactory::GenerateCustomBehaviour(
    Info::AnimalType type, AnimalAnimatorState state) {
    const auto kind = Info::GetArchetype(type);
    auto row = std::ranges::find(rows, kind, &Row::kind);
    if (row == std::end(rows)) {
        Log::Warning("Archetype {0} is not registered", kind);
        return std::make_shared<EmptyBehaviour>();
    }
    const Maker make = state == State::Eating ? row->eating
        : state == State::Caressing           ? row->caressing
        : state == State::Playing             ? row->playing
        : state == State::EvolutionStart      ? row->growing
                                              : nullptr;
    if (make)
        return make();
    Log::Warning("Archetype {0} animation {1} is EMPTY", kind, state);
    return std::make_shared<EmptyBehaviour>();
}

}
