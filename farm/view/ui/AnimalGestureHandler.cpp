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
    pointerData = nullptr;
    if (std::exchange(dragStarted, false))
        OnDragEnded();
}

void AnimalGestureHandler::OnPointerDown(PointerEvent& event) {
    if (pointerData)
        return;
    pointerData = &event;
    startScreenPos = event.position;
    dragStartTime = world().scheduler.RealFrameEnd();
}

void AnimalGestureHandler::OnUpdate() {
    if (!pointerData)
        return;
    float x = Points(pointerData->position.x - startScreenPos.x);
    if (dragStarted) {
        OnDrag(x);
    } else if (std::abs(x) > 15) {
        dragStarted = true;
        OnDragStarted();
    }
}

void AnimalGestureHandler::OnPointerUp(PointerEvent& event) {
    if (&event != pointerData)
        return;
    float x = Points(startScreenPos.x - event.position.x);
    float y = std::abs(Points(startScreenPos.y - event.position.y));
    auto seconds = world().scheduler.RealNow() - dragStartTime;
    bool isSwipe = y < 25 && std::abs(x) > 50 && seconds < 2;
    bool isTap = std::abs(x) < 5 && y < 5 && seconds < 0.2;
    bool isMeant = !event.cancelled;
    Forget();
    if (isMeant && isSwipe)
        (x > 0 ? OnLeftSwipe : OnRightSwipe)();
    else if (isMeant && isTap)
        OnTap(startScreenPos);
}

}
