#include "farm/objects/animals/AnimalBehaviours.h"
#include "engine/anim/Tween.h"
#include "farm/objects/animals/AnimationSequence.h"
#include "framework/core/Log.h"
#include <algorithm>

namespace Bramblewick::Farm::Animals {

using enum AnimalAnimatorState;

// What is called may set another one.
static void CallOnce(Exiting& exiting) {
    if (auto call = std::exchange(exiting, nullptr))
        call();
}

std::shared_ptr<AnimalAnimatorBehaviour> BehaviourData::GenerateBehaviour(Info::AnimalType animal) const {
    std::shared_ptr<AnimalAnimatorBehaviour> made;
    const std::size_t needed = Type == BehaviourType::ThreeStage ? 3 : Type == BehaviourType::TwoStage ? 2 : 1;
    if (Animations.size() < needed)
        Log::Error("The behaviour {0} of {1} names too few states", Behaviour, animal);
    else if (Type == BehaviourType::Simple)
        made = std::make_shared<SimpleBehaviour>(Animations);
    else if (Type == BehaviourType::RandomState)
        made = std::make_shared<RandomAnimationsAnimalBehaviour>(Animations);
    else if (Type == BehaviourType::Sequential)
        made = std::make_shared<SequentialAnimationsBehaviour>(Animations);
    else if (Type == BehaviourType::ThreeStage || Type == BehaviourType::TwoStage)
        made = std::make_shared<StagesAnimationsBehaviour>(Animations[0], Animations[needed - 1]);
    else if (Type == BehaviourType::Custom)
        made = AnimalCustomBehavioursFactory::GenerateCustomBehaviour(animal, Animations[0]);
    if (!made)
        made = std::make_shared<EmptyBehaviour>();
    made->Type = Behaviour;
    return made;
}

// ---- EmptyBehaviour ---------------------------------------------------------------------------------
void EmptyBehaviour::Enter(bool) {
    complete = false;
    OnStarted();
}
void EmptyBehaviour::Exit(Exiting onComplete) {
    OnComplete();
    complete = true;
    onComplete();
}
void EmptyBehaviour::Kill() {
    if (!std::exchange(complete, true))
        OnKill();
}

// ---- SimpleBehaviour --------------------------------------------------------------------------------
void SimpleBehaviour::Enter(bool) {
    auto choice = allStates;
    if (choice.size() > 1)
        std::erase(choice, state);
    if (!choice.empty())
        state = ChanceForShow(*Animator).Pick(choice);
    Animator->SetActiveStateFlag(state);
    Animator->Play(state);
    complete = false;
    OnStarted();
}
void SimpleBehaviour::Kill() {
    if (complete)
        return;
    Animator->Play(BlendState);
    complete = true;
    onExit = nullptr;
    OnKill();
}
void SimpleBehaviour::OnStateExited(AnimalAnimatorState s) {
    if (s != state)
        return;
    complete = true;
    Animator->SetActiveStateFlag(BlendState);  // first: whoever comes next sets its own
    OnComplete();
    CallOnce(onExit);
}
void SimpleBehaviour::OnStateFinished(AnimalAnimatorState s) {
    if (s != state)
        return;
    Animator->SetActiveStateFlag(BlendState);
    CallOnce(onExit);
    OnComplete();
}

HorseEvolutionBehaviour::HorseEvolutionBehaviour() : SimpleBehaviour({EvolutionStart}) {
    Type = AnimalBehaviour::EvolutionStart;
}
void HorseEvolutionBehaviour::Enter(bool instantly) {
    SimpleBehaviour::Enter(instantly);
    auto& body = Animator->object();
    Tween::ScaleTo(body, body.localScale() * 1.4f, 0.3f);  // it may be turned round
}

// ---- RandomAnimationsAnimalBehaviour ----------------------------------------------------------------
void RandomAnimationsAnimalBehaviour::Enter(bool instantly) {
    startAfterStateExit = !instantly;
    if (!instantly)
        return;
    PlayNext();
    complete = false;
    OnStarted();
}

void RandomAnimationsAnimalBehaviour::PlayNext() {
    std::vector<AnimalAnimatorState> possible;
    std::ranges::copy_if(
        animationStates, std::back_inserter(possible), [this](auto state) { return Animator->HasClip(state); });
    if (possible.empty()) {
        std::string names;
        for (auto state : animationStates)
            names += (names.empty() ? "" : ", ") + ToText(state);
        Log::Error("Animations states in AnimatorBehaviour with states {0} is empty!", names);
        return;
    }
    if (possible.size() > 1)
        std::erase(possible, lastAnimatorState);
    lastAnimatorState = ChanceForShow(*Animator).Pick(possible);
    Animator->Play(lastAnimatorState);
}

void RandomAnimationsAnimalBehaviour::Exit(Exiting onComplete) {
    exitAfterStateExit = true;
    onExit = std::move(onComplete);
}
void RandomAnimationsAnimalBehaviour::Kill() {
    exitAfterStateExit = false;
    onExit = nullptr;
    if (!complete)
        OnKill();
}
void RandomAnimationsAnimalBehaviour::OnStateExited(AnimalAnimatorState s) {
    if (s != lastAnimatorState)
        return;
    if (std::exchange(exitAfterStateExit, false)) {
        Animator->Play(BlendState);
        complete = false;
        OnComplete();
        CallOnce(onExit);
        return;
    }
    if (startAfterStateExit) {
        complete = true;
        OnStarted();
    }
    if (&Animator->CurrentBehaviour() == this)  // the callback may have asked for another
        PlayNext();
}

// ---- SequentialAnimationsBehaviour ------------------------------------------------------------------
void SequentialAnimationsBehaviour::Start() {
    Animator->SetActiveStateFlag(animationStates[0]);
    Animator->Play(animationStates[0]);
    complete = false;
    OnStarted();
}
void SequentialAnimationsBehaviour::Enter(bool instantly) {
    Animator->SetActiveStateFlag(BlendState);
    startAfterStateExit = !instantly;
    if (instantly && !animationStates.empty())
        Start();
}
void SequentialAnimationsBehaviour::Exit(Exiting onComplete) {
    onExit = std::move(onComplete);
    exitAfterStateExit = true;
}
void SequentialAnimationsBehaviour::Kill() {
    exitAfterStateExit = startAfterStateExit = false;
    onExit = nullptr;
    if (!std::exchange(complete, true))
        OnKill();
}
void SequentialAnimationsBehaviour::OnStateExited(AnimalAnimatorState) {
    if (std::exchange(exitAfterStateExit, false)) {
        complete = true;
        OnComplete();
        CallOnce(onExit);
    } else if (std::exchange(startAfterStateExit, false) && !animationStates.empty())
        Start();
}

// ---- StagesAnimationsBehaviour ----------------------------------------------------------------------
void StagesAnimationsBehaviour::Enter(bool instantly) {
    if (!instantly) {
        startAfterStateExit = true;
        return;
    }
    if (isRunning)
        return;
    startAfterStateExit = exitAfterStateExit = false;
    Animator->Play(startState);
    Animator->SetActiveStateFlag(startState);
    isRunning = true;
    complete = false;
}
void StagesAnimationsBehaviour::Exit(Exiting onComplete) {
    if (complete)
        return;
    onExit = std::move(onComplete);
    exitAfterStateExit = true;
    Animator->SetActiveStateFlag(BlendState);
}
void StagesAnimationsBehaviour::Kill() {
    isRunning = exitAfterStateExit = false;
    onExit = nullptr;
    if (!std::exchange(complete, true))
        OnKill();
}
void StagesAnimationsBehaviour::OnStateExited(AnimalAnimatorState s) {
    if (exitAfterStateExit && s == endState) {
        isRunning = exitAfterStateExit = false;
        complete = true;
        OnComplete();
        CallOnce(onExit);
    } else if (std::exchange(startAfterStateExit, false)) {
        isRunning = false;
        Enter(true);
    }
}

// ---- CustomSequenceBehaviour ------------------------------------------------------------------------
CustomSequenceBehaviour::CustomSequenceBehaviour(std::shared_ptr<AnimalAnimationSequence> s) : sequence(std::move(s)) {
    Type = AnimalBehaviour::Custom;
    sequence->finished = [this] {
        complete = true;
        auto done = OnComplete;
        auto exit = std::exchange(onExit, nullptr);
        done();  // which may begin the next behaviour, and end this one
        CallOnce(exit);
    };
}
CustomSequenceBehaviour::~CustomSequenceBehaviour() { sequence->finished = nullptr; }
void CustomSequenceBehaviour::Enter(bool) {
    complete = false;
    sequence->StartPlayback();
}
void CustomSequenceBehaviour::Kill() {
    if (!std::exchange(complete, true))
        sequence->Kill();
}

}
