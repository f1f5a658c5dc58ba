/*
 * Three ways to draw the eye to a button behind one interface: an animator's parameter set after a
 * delay, a routine that plays animator states between rewards, and a repeated pulse of the scale.
 * Each is switched by TurnOn and TurnOff, and its running routine or tween is stopped before
 * another takes over the same animator or scale.
 */
#include "ui/elements/AttentionCatcher.h"

namespace Bramblewick {

using namespace Engine;

// ---- a parameter ----
void AnimatorAttention::TurnOn() {
    // The handle is already set during the delay, while IsOn is still false, so a second TurnOn
    // starts no second wait.
    if (routine || !paramHash.IsHashCorrect() || IsOn())
        return;
    routine = DoAfterDelay(delayBefore, [this] { animator->SetBool(paramHash, true); });
}

void AnimatorAttention::TurnOff() {
    if (!paramHash.IsHashCorrect())
        return;
    animator->SetBool(paramHash, false);
    StopRoutine(routine);
    routine = nullptr;
}

// ---- the play button ----
void Match3ButtonAttention::Init(std::vector<std::string> sprites) {
    rewardSprites = std::move(sprites);
    Play(false);
}

void Match3ButtonAttention::Turn(bool on) {
    // Init starts the loop without setting isOn, so the first Turn(true) after it starts the loop
    // anew, this time with the flourish.
    if (on == isOn)
        return;
    isOn = on;
    if (on)
        Play(true);
    else
        Stop();
}

void Match3ButtonAttention::Play(bool flourish) {
    if (!IsAvailable())
        return;
    StopAllRoutines();
    StartRoutine(Loop(flourish));
}

void Match3ButtonAttention::Stop() {
    StopAllRoutines();
    animator->Play("Idle", 0, 0.0f);
}

void Match3ButtonAttention::PlayTutorialAnim() {
    if (!IsAvailable())
        return;
    Stop();
    StartRoutine(Tutorial());
}

void Match3ButtonAttention::ShowReward(const std::string& sprite) {
    rewardObj->SetActive(!sprite.empty());
    if (!sprite.empty())
        rewardImage->sprite = sprite;
}

Routine Match3ButtonAttention::PlayState(std::string state) {
    animator->Play(state, 0, 0.0f);
    co_await EndOfFrame{};
    // StateLength takes no name of a state, so it is read only after the frame in which Play was
    // called.
    co_await RealSeconds{animator->StateLength()};
}

Routine Match3ButtonAttention::Loop(bool flourish) {
    while (true) {
        ShowReward("");
        if (flourish)
            co_await PlayState("CatchAttention");
        // Counted by index because Init can replace the list during a wait, which would leave
        // iterators dangling.
        for (std::size_t i = 0; i < rewardSprites.size(); ++i) {
            ShowReward(rewardSprites[i]);
            co_await PlayState("LevelBarBackAttention");
        }
        ShowReward("");
        animator->Play("Idle", 0, 0.0f);
        // The lower bound keeps this endless loop waiting even if the field is zero or negative.
        co_await RealSeconds{std::max(timeBetweenAnimations, 0.1f)};
    }
}

Routine Match3ButtonAttention::Tutorial() {
    ShowReward("");
    co_await PlayState("CatchAttention");
    // front() needs a filled list; PlayTutorialAnim starts this routine only with one.
    ShowReward(rewardSprites.front());
    co_await PlayState("LevelBarBackAttentionStart");
    animator->Play("LevelBarBackAttentionStatic", 0, 0.0f);
}

// ---- scale ----
void ScaleAttention::TurnOn() {
    if (!routine && object().ActiveInHierarchy())
        routine = StartRoutine(Attract());
}

void ScaleAttention::TurnOff() {
    StopRoutine(routine);
    routine = nullptr;
    pulse.Kill();
    ReturnToStart();
}

Routine ScaleAttention::Attract() {
    co_await RealSeconds{startDelay};
    while (true) {
        PlayAnimation();
        co_await RealSeconds{std::max(scaleDuration + cooldown, 0.1f)};
    }
}

void ScaleAttention::PlayAnimation() {
    pulse.Kill();
    // Taken only when none is kept: a pulse that begins amid another would otherwise take the
    // swollen size for the resting one.
    if (!startScale)
        startScale = object().localScale();
    object().SetLocalScale(*startScale);
    // One loop is a way up and a way back. With loops = 2 and scaleDuration = 0.8 that makes four
    // halves of 0.2 seconds, and the even number ends at the start scale.
    int halves = 2 * std::max(loops, 1);
    pulse = Tween::ScaleTo(object(), *startScale * scaleFactor, scaleDuration / float(halves))
                .Looped(halves, Tween::Loop::Yoyo)
                .RealTime()
                .OnComplete(this, [this] { ReturnToStart(); });
}

void ScaleAttention::ReturnToStart() {
    if (!startScale)
        return;
    // startScale is forgotten only once the object is back at it, so a pulse that interrupts the
    // return still knows the true size.
    pulse = Tween::ScaleTo(object(), *startScale, 0.3f).RealTime().OnComplete(this, [this] { startScale.reset(); });
}

}
