#include "windows/MessageWindows.h"
#include "text/TextInitializer.h"

namespace Bramblewick {

void NewVersionAvailableWindow::OnAwake() {
    WindowBehaviour::OnAwake();
    CanEscape = false;
}

void NotEnoughResourceWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    bool inEvent = playerState->InEvent();
    resourceImage->sprite = inEvent ? resourceEvent : resourceFarm;
    textEvent->Show(
        inEvent ? "not_enough_resource_window_description_buttons" : "not_enough_resource_window_description_stars");
}

}
