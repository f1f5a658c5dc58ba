#include "farm/objects/animals/AnimationSequence.h"

namespace Bramblewick::Farm::Animals {

void AnimalAnimationSequence::Next() {
    auto held = shared_from_this();  // what is called may begin another behaviour, and end this one
    while (!steps.empty()) {
        Step step = std::move(steps.front());
        steps.pop_front();
        if (step.state) {
            playing = step.state;
            timesLeft = step.times;
            animator.SetActiveStateFlag(*playing);
            animator.Play(*playing, 0.0f);
            subscription = animator.AnimationFinished.Add(this, [this](auto state) { OnStateFinished(state); });
            return;
        }
        if (step.seconds > 0) {
            interval = DoAfterDelay(step.seconds, [this] { Next(); });
            return;
        }
        step.call();
    }
    if (auto call = std::exchange(finished, nullptr))
        call();
}

void AnimalAnimationSequence::OnStateFinished(AnimalAnimatorState state) {
    if (state != playing)
        return;
    if (timesLeft > 0 && --timesLeft == 0) {
        StopAnimation();
        Next();
    } else
        animator.Play(state, 0.0f);
}

void AnimalAnimationSequence::StopAnimation() {
    if (!playing)
        return;
    playing.reset();
    animator.AnimationFinished.Remove(subscription);
    animator.Play(AnimalAnimatorState::BlendState);
    animator.SetActiveStateFlag(AnimalAnimatorState::BlendState);
}

void AnimalAnimationSequence::Kill() {
    steps.clear();
    StopRoutine(interval);
    StopAnimation();
    Next();
}

}
