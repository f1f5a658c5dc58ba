/*
 * Closes a panel during a downward drag, without waiting for the finger to lift.
 */
#include "ui/elements/SwipeClose.h"
#include "engine/scene/World.h"

namespace Bramblewick {

void SwipeClose::OnBeginDrag(Engine::PointerEvent& event) {
    beginPositionY = event.position.y;
    trackTimeDrag = 0;
}

void SwipeClose::OnDrag(Engine::PointerEvent& event) {
    constexpr float patience = 0.1f;  // seconds: a flick of the list isn't meant
    trackTimeDrag += world().scheduler.RealDeltaTime();
    if (trackTimeDrag <= patience)
        return;
    // Starts the next interval, so the distance is looked at once per interval, measured from the
    // drag's beginning.
    trackTimeDrag = 0;
    auto* panel = shopPanel ? shopPanel.get() : object().GetComponentInParent<ClosablePanel>();
    if (panel && DragFault(event.position.y))
        panel->Close();
}

}
