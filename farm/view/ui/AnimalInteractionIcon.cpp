/*
 * Moves an icon with the finger and swaps it for its 3D object and back. A drag runs from
 * OnBeginDrag through OnDrag to OnEndDrag, and each step raises events. The icon stays where it
 * was let go until InteractionComplete sends it home.
 */
#include "farm/view/ui/AnimalInteractionIcon.h"
#include "engine/ui/Canvas.h"

namespace Bramblewick::Farm::UI {

using namespace Engine;

static constexpr float lift = 100;  // pixels above the finger, which would hide it

void AnimalInteractionIcon::OnAwake() {
    enableIcon->SetActive(true);
    disableIcon->SetActive(false);
}

void AnimalInteractionIcon::SetGraphics(Color color) {
    for (auto& graphic : graphics)
        if (graphic)
            graphic->color = color;
}

void AnimalInteractionIcon::ScaleObject(float scale, float time, Callback<> onComplete) {
    interactionObjectTweener.Kill();
    interactionObjectTweener =
        Tween::ScaleTo(*object3d, scale, time).OnComplete(this, [done = std::move(onComplete)] { done(); });
    // The flat icon gives way at once, not when the scaling ends: scale 1 hides it, scale 0 brings
    // it back.
    enableIcon->SetActive(scale < 0.5f);
    SetGraphics({1, 1, 1, scale < 0.5f ? 1.0f : 0.0f});
}

void AnimalInteractionIcon::ShowInteractionObject(float time, Callback<> onComplete) {
    ScaleObject(1, time, std::move(onComplete));
}

void AnimalInteractionIcon::OnBeginDrag(PointerEvent&) {
    PointDown(*this);
    isDragging = true;
    highlightTweener.Kill();
    DragStarted(*this);
    if (particles)
        particles->Play();
}

void AnimalInteractionIcon::OnDrag(PointerEvent& event) {
    if (!isDragging || !object().parent())
        return;
    // The lift is added before the conversion, so it stays 100 screen pixels whatever the canvas
    // scale.
    const Vec2 at = Canvas::ToCanvas(*object().parent(), event.position + Vec2(0, lift));
    object().SetLocalPosition(Vec3(at, 0));
    Drag(*this);
}

void AnimalInteractionIcon::OnEndDrag(PointerEvent& event) {
    isDragging = false;
    DragFinished(*this, event);
    if (particles)
        particles->Stop();
}

void AnimalInteractionIcon::InteractionComplete(bool state) {
    const float time = state ? 0.1f : 0.8f;
    // Told before the move starts, so a listener can run its own change alongside for the same
    // time.
    PointUp(*this, time);
    Tween::AnchoredMove(object(), {0, 0}, time);
}

void AnimalInteractionIcon::SetHighlighting(bool highlighted) {
    if (highlighted && !highlightTweener.IsActive())
        return;
    highlightTweener.Kill();
    SetGraphics({1, 1, 1, 1});
}

}
