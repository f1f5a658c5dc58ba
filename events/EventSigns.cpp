#include "events/EventSigns.h"
#include "events/EventsController.h"
#include "farm/world/terrain/CameraController.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"

namespace Bramblewick::Events {

void EventAirshipBehaviour::OnTap(Engine::PointerEvent&) {
    if (events->IsAirshipInteractable())
        events->ShowEventEnterWindow(EventName::Adventure);
}

void EventMarqueeBehaviour::OnTap(Engine::PointerEvent&) {
    animator->Play("Marquee_Tap", 0, 0.0f);
    StopRoutine(promise);
    promise = DoAfterDelay(1, [this] {
        if (!uiManager->HasActiveDialogs() && !cameraController->IsLocking())  // else he is about something else by now
            uiManager->ShowSystemWindow({.Data = SystemWindow::Data{"comming_soon"}}, TargetDialog::NEW);
    });
}

}
