/*
 * Turns the time in which a finger moves the tool into progress. The drag events set isDragging
 * and the finger's position; OnUpdate adds time while MovementCounts agrees, reports the fraction
 * and ends the use at the full length. The tool is a child of the bucket and is known only once
 * that is placed, so a drag may begin without it and OnBucketPlaced then takes it in hand. Both
 * OnUpdate and OnEndDrag end the use through StopUsing, which reports whether the full time was
 * reached.
 */
#include "farm/care/DragInteractionIcon.h"
#include "engine/anim/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/render/Renderer.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/AnimalView.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Interactions {

using namespace Engine;

void DragInteractionIcon::Init(float lengthInSeconds, float progressSoFar) {
    interactionLength = lengthInSeconds;
    // Goes on from the kept fraction: 0.4 of 5 seconds starts at 2.
    currentInteractionTime = progressSoFar * lengthInSeconds;
    isDragging = false;
    canvasGroup->alpha = 1;
    canvasGroup->blocksRaycasts = true;
    ShowPicture();
}

void DragInteractionIcon::OnBucketPlaced() {
    tool = Bucket()->FindChild("Tool");
    if (!tool)
        return;
    // Read before any tween moves the tool, as PutToolBack returns it to here.
    toolPlace = tool->localPosition();
    picture = tool->GetComponentInChildren<SpriteRenderer>();
    particles = tool->GetComponentInChildren<ParticleSystem>();
    motion = tool->GetComponentInChildren<Animator>();
    // OnBeginDrag doesn't ask for the tool, so a finger may already be waiting for it.
    if (isDragging)
        HoldTool();
}

void DragInteractionIcon::Fade(float alpha) {
    fade.Kill();
    fade = Tween::To(canvasGroup.get(), canvasGroup->alpha, alpha, 0.3f);
}

void DragInteractionIcon::OnPointerUp(PointerEvent& event) {
    if (!event.dragging && !event.cancelled)
        OnTap();
}

void DragInteractionIcon::OnTap() {
    if (!tool || isDragging || !Owner)
        return;
    const Vec2 animal = CameraUtils::GetGameSize(world()) * 0.5f;
    // Three quarters of the way to the animal, so that the tool is seen in front of it: at
    // distance 10 the depth is 7.5. LocalMove needs the point in the space of the tool's parent.
    const Vec3 there = tool->parent()->ToLocal(Camera().ScreenToWorld({animal, Distance() * 0.75f}));
    Tween::KillAll(*tool);
    Tween::RotateTo(*tool, Vec3(0, 0, interactionObjectRotation), 0.2f);
    Tween::LocalMove(*tool, there, 0.4f).OnComplete(this, [this] { PutToolBack(0.4f); });
}

void DragInteractionIcon::OnBeginDrag(PointerEvent& event) {
    constexpr float edgeOfScreen = 0.1f;  // of its width
    constexpr float longestRoll = 60;     // points
    const float place = event.position.x / CameraUtils::GetGameSize(world()).x;
    const float way = CameraUtils::PXToDP(world(), glm::distance(event.pressPosition, event.position));
    const bool isShaken = resource == Wishes::Resource::Maracas && way > longestRoll;
    // On a screen 1000 wide, a drag at x below 100 or above 900 is refused; only maracas may start
    // there, once the finger has gone more than 60 points.
    if (!isShaken && (place < edgeOfScreen || place > 1 - edgeOfScreen)) {
        event.dragging = false;  // a thumb that holds the phone rolls; a finger is asked again on its way
        return;
    }
    if (isDragging) {
        event.dragged = nullptr;  // another finger has the tool
        return;
    }
    PointerDown();
    // Both are equal at first, so that a comb or sponge gains no time before the finger moves on.
    lastDragPosition = currentDragPosition = event.position;
    isDragging = true;
    gap = 0;
    canvasGroup->blocksRaycasts = false;
    Fade(0);
    InteractionStarted({});
    HoldTool();
}

void DragInteractionIcon::HoldTool() {
    if (!tool)
        return;
    if (picture)
        picture->order = 2;  // over the lather that it leaves on the coat
    Tween::KillAll(*tool);
    Tween::RotateTo(*tool, Vec3(0, 0, interactionObjectRotation), 0.2f);
    if (particles)
        particles->Play();
    if (motion) {
        motion->ResetTrigger("Stop");
        motion->SetTrigger("Play");
    }
}

void DragInteractionIcon::OnDrag(PointerEvent& event) {
    // Until the tool is there the position stays as it was, so only maracas gather time.
    if (!isDragging || !tool)
        return;
    currentDragPosition = event.position;
    if (!Owner)
        return;
    // In front of the animal, right under the finger.
    tool->SetWorldPosition(Camera().ScreenToWorld({event.position, Distance() * 0.75f}));
    if (!additiveParticlesName.empty())
        Owner->PlayParticleAtPosition(
            additiveParticlesName, Owner->Graphics()->GetRandomSlotPosition(additiveParticlesName + "_slot"));
}

bool DragInteractionIcon::MovementCounts() const {
    if (resource == Wishes::Resource::Maracas)
        return true;
    // Measured from the last position that counted, not from the last frame, so a slow movement
    // adds up until it is more than a pixel.
    if (glm::distance(lastDragPosition, currentDragPosition) <= 1)
        return false;
    auto place = currentDragPosition / CameraUtils::GetGameSize(world());
    // Only the middle counts, where the animal is: on 1000 by 2000 pixels, x from 200 to 800 and y
    // from 600 to 1400.
    return place.x >= 0.2f && place.x < 0.8f && place.y >= 0.3f && place.y < 0.7f;
}

void DragInteractionIcon::OnUpdate() {
    constexpr float longestGap = 0.1f;  // seconds: a screen may be drawn more often than it tells of a moving finger
    // A finger that rests so near the end would see a bar that looks full, and an animal that doesn't grow.
    constexpr float almostDone = 0.94f;
    if (!isDragging)
        return;
    const float frame = world().scheduler.DeltaTime();
    if (!MovementCounts()) {
        gap += frame;
        return;
    }
    lastDragPosition = currentDragPosition;
    const float before = std::exchange(gap, 0);
    // A short gap is paid afterwards: two frames of 0.016 s without movement and one with it add
    // 0.048 s. A gap of 0.1 s or more was a rest and is lost.
    currentInteractionTime += frame + (before < longestGap ? before : 0);
    // Of 5 seconds 4.7 are enough; they are raised to 5, so that the progress reported next is
    // exactly 1.
    if (currentInteractionTime >= almostDone * interactionLength)
        currentInteractionTime = interactionLength;
    InteractionProgress(currentInteractionTime / interactionLength);
    if (currentInteractionTime >= interactionLength)
        StopUsing();
}

void DragInteractionIcon::RestTool() {
    if (particles)
        particles->Stop();
    if (motion) {
        motion->ResetTrigger("Play");
        motion->SetTrigger("Stop");
    }
}

void DragInteractionIcon::StopUsing() {
    // Cleared first, so that the OnEndDrag of a finger lifted later doesn't report the end again.
    isDragging = false;
    canvasGroup->blocksRaycasts = true;
    Fade(1);
    RestTool();
    InteractionEnded(currentInteractionTime >= interactionLength);  // it may take the icon away
    PointerUp();
}

void DragInteractionIcon::OnEndDrag(PointerEvent&) {
    if (isDragging)
        StopUsing();
    // Also needed when OnUpdate has ended the use already, as StopUsing leaves the tool where the
    // finger held it.
    PutToolBack(0.4f);
}

void DragInteractionIcon::PutToolBack(float seconds) {
    if (!tool)
        return;
    if (picture)
        picture->order = 0;  // in the basket
    Tween::KillAll(*tool);
    Tween::LocalMove(*tool, toolPlace, seconds);
    Tween::RotateTo(*tool, Vec3(0), seconds);
}

void DragInteractionIcon::Deactivate() {
    isDragging = false;
    RestTool();
    // Takes 0.1 s, while the bucket shrinks for 0.2 s. A tool left elsewhere would give
    // OnBucketPlaced a wrong toolPlace when the pool hands out this bucket again.
    PutToolBack(leaveTime / 2);  // before the next round looks for its place
    // From here on taps and drags find no tool, though the bucket is still shrinking.
    tool = nullptr;
    CareIcon::Deactivate();
}

}
