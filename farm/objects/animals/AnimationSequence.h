#pragma once
#include "farm/objects/animals/AnimalAnimator.h"
#include <deque>

namespace Bramblewick::Farm::Animals {

// A short script for one animal, built in code and played once:
//     auto show = animator.CreateSequence();
//     show->AddAnimation(AnimalAnimatorState::Happy, 1);
//     show->SetOnComplete({this, [this] { … }});
//     show->Play();
class AnimalAnimationSequence : public Engine::Object, public std::enable_shared_from_this<AnimalAnimationSequence> {
public:
    explicit AnimalAnimationSequence(AnimalAnimator& a) : animator(a) { SetWorld(a.world()); }
    ~AnimalAnimationSequence() override { End(); }
    Callback<> OnKill, OnComplete;

    void AddAnimation(AnimalAnimatorState state, int playbackNumber) {
        steps.push_back({state, playbackNumber, 0, {}});
    }
    void AddInterval(float seconds) { steps.push_back({{}, 0, seconds, {}}); }
    void AddCallback(Callback<> call) { steps.push_back({{}, 0, 0, std::move(call)}); }
    void SetOnKill(Callback<> call) { OnKill = std::move(call); }
    void SetOnComplete(Callback<> call) { OnComplete = std::move(call); }
    void Play() { animator.PlaySequence(shared_from_this()); }

    // By the behaviour that plays it:
    std::function<void()> finished;
    void StartPlayback() { Next(); }
    void Kill();

private:
    struct Step {
        std::optional<AnimalAnimatorState> state;
        int times;  // -1: until it is killed
        float seconds;
        Callback<> call;
    };
    void Next();
    void OnStateFinished(AnimalAnimatorState state);
    void StopAnimation();
    AnimalAnimator& animator;
    std::deque<Step> steps;
    std::optional<AnimalAnimatorState> playing;
    int timesLeft = 0;
    int subscription = 0;
    Engine::RoutineHandle interval;
};

}
