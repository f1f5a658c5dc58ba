#include "farm/care/DragInteractionIcon.h"
#include "engine/anim/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/AnimalView.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Interactions {

using namespace Engine;

void DragInteractionIcon::Init(float lengthInSeconds) {
    interactionLength = lengthInSeconds;
    currentInteractionTime = 0;
    isDragging = false;
    canvasGroup->alpha = 1;
    canvasGroup->blocksRaycasts = true;
    ShowPicture();
}

void DragInteractionIcon::OnBucketPlaced() {
    tool = Bucket()->FindChild("Tool");
    if (!tool)
        return;
    toolPlace = tool->localPosition();
    particles = tool->GetComponentInChildren<ParticleSystem>();
    motion = tool->GetComponentInChildren<Animator>();
    if (isDragging)
        HoldTool();
}

void DragInteractionIcon::Fade(float alpha) {
    fade.Kill();
    fade = Tween::To(canvasGroup.get(), canvasGroup->alpha, alpha, 0.3f);
}

void DragInteractionIcon::OnBeginDrag(PointerEvent& event) {
    lastDragPosition = currentDragPosition = event.position;
    isDragging = true;
    canvasGroup->blocksRaycasts = false;
    Fade(0);
    InteractionStarted({});
    HoldTool();
}

void DragInteractionIcon::HoldTool() {
    if (!tool)
        return;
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
    if (glm::distance(lastDragPosition, currentDragPosition) <= 1)
        return false;
    auto place = currentDragPosition / CameraUtils::GetGameSize(world());
    return place.x >= 0.2f && place.x < 0.8f && place.y >= 0.3f && place.y < 0.7f;
}

void DragInteractionIcon::OnUpdate() {
    if (!isDragging || !MovementCounts())
        return;
    lastDragPosition = currentDragPosition;
    currentInteractionTime += world().scheduler.DeltaTime();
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
    PutToolBack();
}

void DragInteractionIcon::PutToolBack() {
    if (!tool)
        return;
    Tween::KillAll(*tool);
    Tween::LocalMove(*tool, toolPlace, 0.4f);
    Tween::RotateTo(*tool, Vec3(0), 0.4f);
}

void DragInteractionIcon::Deactivate() {
    isDragging = false;
    RestTool();
    PutToolBack();
    tool = nullptr;
    CareIcon::Deactivate();
}

}
