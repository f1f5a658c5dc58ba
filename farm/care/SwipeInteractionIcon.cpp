/*
 * Throws food to the animal and tells when a run of throws begins and ends. A tap or swipe calls
 * Throw, which counts at once, moves the progress on and lets Fly send the food off. Land follows
 * at the end of the flight and ends the interaction when nothing is left in the air. Init and
 * Deactivate raise round, so that food still flying from before is ignored when it lands.
 */
#include "farm/care/SwipeInteractionIcon.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/world/Icons.h"
#include "sound/AudioManager.h"

namespace Bramblewick::Interactions {

using namespace Engine;

static constexpr float flightTime = 0.75f;  // as long as the animals' clip "EatingStart": they look at it, then chew
static constexpr float crumbsTime = 0.75f;

void SwipeInteractionIcon::Init(int interactions, float progressSoFar) {
    Begin(interactions, progressSoFar);
    interactionsInProgressCount = 0;
    ++round;
}

void SwipeInteractionIcon::Deactivate() {
    ++round;
    ThrowingIcon::Deactivate();
}

void SwipeInteractionIcon::OnPointerClick(PointerEvent& event) {
    // A drag throws in OnEndDrag; its click must not throw a second time.
    if (!event.dragging)
        Throw();
}

void SwipeInteractionIcon::OnEndDrag(PointerEvent& event) {
    if (!event.cancelled && event.position != dragStartPos)
        Throw();
}

void SwipeInteractionIcon::Throw() {
    // As throws count before they land, quick taps can't send off more than are needed.
    if (interactionsComplete >= interactionsNeeded || !Owner || IsCameraFlying())
        return;
    // The sounds go from 1 to 10 and round again: after 9 throws comes 10, after 10 comes 1.
    audioManager->PlaySound("animal_feed_" + std::to_string(interactionsComplete % 10 + 1));
    ++interactionsComplete;
    // Only the first in the air starts the interaction; later ones join it.
    if (interactionsInProgressCount++ == 0)
        InteractionStarted({});
    Tween::KillAll(activeIcon->object());
    activeIcon->object().SetLocalScale(Vec3(1));
    Tween::PunchScale(activeIcon->object(), Vec3(-0.25f), 0.3f, 4);
    AdvanceProgress();
    Fly(interactionsComplete);
}

void SwipeInteractionIcon::Fly(int number) {
    auto& random = ChanceForShow(*this);
    Vec3 from = Bucket() ? Bucket()->WorldPosition() + Vec3(0, Scale(), 0) : GroundPoint();
    Vec3 to = Owner->Graphics()->GetSlotPosition("eating_slot");
    Vec3 top = (from + to) * 0.5f + Vec3(0, random.Range(0.1f, 0.5f) * Scale(), 0);
    auto* food = InstantiateSceneObject(world().scenes.FindTemplate(object3d));
    // Without a template the throw lands at once, else the count in the air would never return to
    // zero.
    if (!food)
        return Land(number, round);
    food->SetLocalPosition(from);
    food->SetLocalScale(Vec3(Scale()));
    auto* picture = food->GetComponentInChildren<SpriteRenderer>();
    picture->sprite = activeIcon->sprite;
    Tween::RotateBy(picture->object(), {0, 0, float(random.Range(-400, -200))}, flightTime);
    Tween::Along(*food, Path({from, top, to}, PathShape::Smooth), flightTime, true)
        .Eased(Ease::Linear)
        .OnComplete(this, [this, number, inRound = round] { Land(number, inRound); });
    // The food lives 1.5 s: its picture fades within 0.2 s of landing, and the rest lets crumbs
    // and joy play.
    Tween::Wait(food, flightTime + crumbsTime).OnComplete(food, [food] { food->Destroy(); });
    Tween::Wait(food, flightTime).OnComplete(food, [food, picture] {
        Tween::To(picture, picture->color.a, 0.0f, 0.2f);
        Tween::ScaleTo(picture->object(), 0.3f, 0.2f);
        for (auto* answer : {"Crumbs", "Joy"})
            if (auto* effect = food->GetComponentInChildren<ParticleSystem>(answer))
                effect->Play();
    });
}

void SwipeInteractionIcon::Land(int number, int inRound) {
    // With 3 needed and the last two in the air, number 2 lowers the count to 1 and number 3 to 0,
    // which reports the care as complete.
    if (inRound == round && --interactionsInProgressCount == 0)
        InteractionEnded(number >= interactionsNeeded);
}

}
