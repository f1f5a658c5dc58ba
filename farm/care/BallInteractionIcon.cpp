/*
 * Lets the player throw a ball to an animal, which sends it back, until enough throws are made.
 * Throw flies the ball to the animal, Bounce returns it past the player, and End either removes it
 * or has RollBack bring it to its starting place. A ball on its way back can be thrown again,
 * which cuts the running motions short. The flags ballCanFly, flying and fadingOut are shared by
 * these steps and the timers, so the order in which they change matters.
 */
#include "farm/care/BallInteractionIcon.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/AnimalView.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Interactions {

using namespace Engine;

static constexpr float rollTime = 0.8f;  // seconds in which nothing can be thrown

void BallInteractionIcon::Init(
    int interactions, float progressSoFar, const AdditionalData* firstDelay, const AdditionalData* secondDelay) {
    Begin(interactions, progressSoFar);
    // A missing delay stays empty here, and Throw then falls back to half a second.
    delays[0] = firstDelay ? std::optional(firstDelay->AsFloat()) : std::nullopt;
    delays[1] = secondDelay ? std::optional(secondDelay->AsFloat()) : std::nullopt;
    canvasGroup->alpha = 1;
}

void BallInteractionIcon::Activate() {
    ThrowingIcon::Activate();
    // Takes back an earlier Deactivate: a ball still in flight is then kept when it ends.
    disposeAfterEnd = false;
}

void BallInteractionIcon::Place() {
    // The resting place lies behind the icon on screen, at 60% of the distance: 6 units deep if
    // Distance() is 10. It is computed anew even when the ball already exists.
    ballStartingPos = Camera().ScreenToWorld({CameraUtils::ScreenPoint(object()), Distance() * 0.6f});
    SetCanFly(true);
    if (ball)
        return;
    ball = InstantiateSceneObject(world().scenes.FindTemplate(object3d));
    if (!ball)
        return;
    picture = ball->GetComponentInChildren<SpriteRenderer>();
    picture->sprite = activeIcon->sprite;
    now = ball->FindChild("Now");
    ball->SetLocalPosition(ballStartingPos);
    ball->SetLocalScale(Vec3(Scale()));
    Drop(*ball);
}

// Kills the sequences and whatever else runs on the ball or its picture, so that old motions don't
// pull against a new one. Needs a ball, as it dereferences it.
void BallInteractionIcon::StopMotions() {
    sequenceFront.Kill();
    sequenceBack.Kill();
    Tween::KillAll(*ball);
    Tween::KillAll(picture->object());
    Tween::KillAll(*picture);
}

void BallInteractionIcon::Throw() {
    if (!ballCanFly || interactionsComplete >= interactionsNeeded || !ball || !Owner)
        return;
    ++interactionsComplete;
    Thrown();
    // Still flying at this point means that the ball was caught on its way back. The test has to
    // come before flying is set below.
    if (flying)
        if (auto* caught = ball->GetComponentInChildren<ParticleSystem>("Caught"))
            caught->Play();
    SetCanFly(false);
    flying = true;
    fadingOut = false;
    iconFade.Kill();
    iconFade = Tween::To(canvasGroup.get(), canvasGroup->alpha, 0.0f, 0.2f);
    StopMotions();

    auto& random = ChanceForShow(*this);
    // One draw decides both the slot and the delay: an even number takes jump_slot_1 with
    // delays[0], an odd one jump_slot_2 with delays[1].
    bool first = random.Range(0, 9) % 2 == 0;
    Vec3 from = ball->WorldPosition();
    Vec3 to = Owner->Graphics()->GetSlotPosition(first ? "jump_slot_1" : "jump_slot_2");
    // The arc's middle is raised by a quarter of the height difference: from y 0 to y 2 it passes
    // through 1.5 instead of 1.
    Vec3 top = (from + to) * 0.5f + Vec3(0, 0.25f * std::abs(to.y - from.y), 0);
    Tween::RotateBy(picture->object(), {0, 0, float(random.Range(-540, -180))}, ballFlyingTime);
    sequenceFront =
        Tween::Sequence(ball.get())
            .Append(
                Tween::Along(*ball, Path({from, top, to}, PathShape::Smooth), ballFlyingTime, true).Eased(Ease::Linear))
            .Insert(0.05f, Tween::To(picture.get(), picture->color.a, 1.0f, 0.2f))
            .OnComplete(this, [this, to] { Bounce(to); });
    // The reaction has its own timer from the moment of the throw and doesn't wait for the ball to
    // arrive.
    Tween::Wait(ball.get(), delays[first ? 0 : 1].value_or(0.5f)).OnComplete(this, [this, first] { React(first); });
}

void BallInteractionIcon::React(bool first) {
    InteractionStarted(first);
    AdvanceProgress();
    // The reaction ends when the progress tween is killed. It passes false, whereas End passes
    // true once all throws are made.
    progressTweener.OnKill(this, [this] { InteractionEnded(false); });
}

void BallInteractionIcon::SetCanFly(bool can) {
    ballCanFly = can;
    // The marker shows only in flight, while a further throw is both allowed and needed. A ball at
    // rest doesn't get it.
    if (now)
        now->SetActive(can && flying && interactionsComplete < interactionsNeeded);
}

void BallInteractionIcon::LetThrowAgain() {
    // Once set, neither WatchEdges nor the timer at half of fadeOutTimeout opens the throw again;
    // the next Throw resets it.
    fadingOut = true;
    SetCanFly(true);
}

void BallInteractionIcon::WatchEdges() {
    if (fadingOut)
        return;
    auto place = Camera().WorldToViewport(ball->WorldPosition());
    // The outer fifth of the view on each side counts as the edge: x 0.85 allows a throw, the
    // centre at 0.5 doesn't.
    if (place.x < 0.2f || place.x > 0.8f || place.y < 0.2f || place.y > 0.8f)
        LetThrowAgain();
}

void BallInteractionIcon::Bounce(Vec3 from) {
    auto& random = ChanceForShow(*this);
    auto turn = RotationOf({float(random.Range(-2, 2)), float(random.Range(-2, 2)), float(random.Range(-2, 2))});
    // Goes half as far again as the way back to the start. Without the slight random turn, a ball
    // 10 units ahead of its start would end 5 units behind it.
    Vec3 to = from - turn * (from - ballStartingPos) * 1.5f;
    Vec3 top = (from + to) * 0.5f + Vec3(0, 0.45f * std::abs(to.y - from.y), 0);
    Tween::RotateBy(picture->object(), {0, 0, float(random.Range(180, 540))}, ballFlyingTimeBack);
    sequenceBack = Tween::Sequence(ball.get())
                       .Append(Tween::Along(*ball, Path({from, top, to}, PathShape::Smooth), ballFlyingTimeBack, true)
                               .Eased(Ease::Linear))
                       .OnUpdate(this, [this] { WatchEdges(); })
                       .OnComplete(this, [this] { End(); });
    auto after = [this](float seconds, auto act) { Tween::Wait(ball.get(), seconds).OnComplete(this, act); };
    // These timers run beside the flight, and each changes whether the ball can be thrown. They
    // are bound to the ball, as are the motions that StopMotions kills at the next throw.
    after(canClickTimeout, [this] { SetCanFly(true); });
    after(fadeOutTimeout / 2, [this] {
        if (!fadingOut)
            LetThrowAgain();
    });
    after(clickDisableTimeout, [this] { SetCanFly(false); });
    // The last one is gone soon: the animal is about to grow.
    after(IsDone() ? canClickTimeout : fadeOutTimeout, [this] {
        // Completing the sequence, rather than killing it, is what leads on to End once the
        // picture has faded.
        Tween::To(picture.get(), picture->color.a, 0.0f, 0.2f).OnComplete(this, [this] { sequenceBack.Complete(); });
    });
}

void BallInteractionIcon::End() {
    // Cleared before InteractionEnded, so that a Deactivate reached from there removes the ball at
    // once instead of waiting for a flight that is over.
    flying = false;
    SetCanFly(false);
    if (interactionsComplete >= interactionsNeeded)
        InteractionEnded(true);  // the panel puts the icon away
    if (disposeAfterEnd)
        return RemoveBall();
    iconFade.Kill();
    // The ball rolls in only after the icon has faded in again, and can't be thrown until it has
    // arrived.
    iconFade = Tween::To(canvasGroup.get(), canvasGroup->alpha, 1.0f, 0.2f).OnComplete(this, [this] { RollBack(); });
}

void BallInteractionIcon::RollBack() {
    if (!ball)
        return;
    StopMotions();
    // The way back ended with the picture faded out, so it has to be made visible before rolling
    // in.
    picture->color.a = 1;
    // At scale 2 the ball starts 6 units off along x and z, and passes the point 3, 2.4, 3 from
    // its place on the way.
    Vec3 from = ballStartingPos + Vec3(3, 0, 3) * Scale();
    ball->SetLocalPosition(from);
    Tween::RotateTo(picture->object(), Vec3(0), rollTime);
    Path way({from, ballStartingPos + Vec3(1.5f, 1.2f, 1.5f) * Scale(), ballStartingPos}, PathShape::Smooth);
    Tween::Along(*ball, std::move(way), rollTime, true).OnComplete(this, [this] { SetCanFly(true); });
}

// Blocks further throws at once, but leaves a flying ball to finish; End then removes it because
// of disposeAfterEnd.
void BallInteractionIcon::Deactivate() {
    ThrowingIcon::Deactivate();
    ballCanFly = false;
    disposeAfterEnd = true;
    if (!flying)
        RemoveBall();
}

void BallInteractionIcon::RemoveBall() {
    // Killed first, since the fade's completion would otherwise go on to RollBack. Calling this
    // again without a ball does no harm.
    iconFade.Kill();
    if (ball)
        ball->Destroy();
    ball = nullptr;
}

void BallInteractionIcon::OnDestroy() {
    if (ball)
        ball->Destroy();
}

}
