#include "events/EventSigns.h"
#include "events/EventsController.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"

namespace Bramblewick::Events {

static bool IsTap(const Engine::PointerEvent& event) { return event.eligibleForClick && !event.dragging; }

void EventAirshipBehaviour::OnPointerClick(Engine::PointerEvent& event) {
    if (IsTap(event) && events->IsAirshipInteractable())
        events->ShowEventEnterWindow(EventName::Adventure);
}

void EventMarqueeBehaviour::OnPointerClick(Engine::PointerEvent& event) {
    if (!IsTap(event))
        return;
    animator->Play("Marquee_Tap", 0, 0.0f);
    DoAfterDelay(
        1, [this] { uiManager->ShowSystemWindow({.Data = SystemWindow::Data{"comming_soon"}}, TargetDialog::NEW); });
}

}
