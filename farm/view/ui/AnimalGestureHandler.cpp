/*
 * Sorts finger movements on one area into taps, swipes and sideways drags. Each press is kept from
 * OnPointerDown until it is lifted or forgotten; OnUpdate turns the first one pulled far enough
 * into the drag, and OnPointerUp judges the lifted finger. While one finger drags, the others make
 * no gesture.
 */
#include "farm/view/ui/AnimalGestureHandler.h"
#include "engine/ui/Canvas.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Farm::UI {

using namespace Engine;

float AnimalGestureHandler::Points(float pixels) const { return CameraUtils::PXToDP(world(), pixels); }

void AnimalGestureHandler::SetActive(bool active) {
    area->raycastTarget = active;
    if (!active)
        Forget();
}

void AnimalGestureHandler::OnDisable() {
    BaseBehaviour::OnDisable();
    Forget();
}

SceneObject* AnimalGestureHandler::FindHandler(const std::vector<PointerHit>& hits, Key type) {
    for (std::size_t i = 2; i < hits.size(); ++i)
        if (hits[i].object && hits[i].object->FindComponent(type))
            return hits[i].object.get();
    return nullptr;
}

void AnimalGestureHandler::Forget() {
    presses.clear();
    // dragging is cleared before the event, so a listener that switches the handler off doesn't
    // end the drag twice.
    if (std::exchange(dragging, nullptr))
        OnDragEnded();
}

void AnimalGestureHandler::OnPointerDown(PointerEvent& event) {
    presses.push_back({&event, world().scheduler.RealFrameEnd()});
}

void AnimalGestureHandler::OnUpdate() {
    auto pulled = [this](PointerEvent* finger) { return Points(finger->position.x - finger->pressPosition.x); };
    if (dragging)
        return OnDrag(pulled(dragging));
    auto first = std::ranges::find_if(presses, [&](auto& press) { return std::abs(pulled(press.pointerData)) > 15; });
    if (first == presses.end())
        return;
    dragging = first->pointerData;
    OnDragStarted();
}

void AnimalGestureHandler::OnPointerUp(PointerEvent& event) {
    auto press = std::ranges::find(presses, &event, &Press::pointerData);
    if (press == presses.end())
        return;
    auto seconds = world().scheduler.RealNow() - press->dragStartTime;
    presses.erase(press);
    if (dragging && dragging != &event)
        return;
    // Positive to the left, unlike the offset in OnUpdate: from 200 to 120 points gives 80, a left
    // swipe if it was level and quick enough.
    float x = Points(event.pressPosition.x - event.position.x);
    float y = std::abs(Points(event.pressPosition.y - event.position.y));
    bool isSwipe = y < 25 && std::abs(x) > 50 && seconds < 2;
    bool isTap = std::abs(x) < 5 && y < 5 && seconds < 0.2;
    // The drag ends before a swipe is told, and a cancelled finger ends it too. The other presses
    // are forgotten with it.
    if (dragging)
        Forget();
    if (event.cancelled)
        return;
    if (isSwipe)
        (x > 0 ? OnLeftSwipe : OnRightSwipe)();
    else if (isTap)
        OnTap(event.pressPosition);
}

}
