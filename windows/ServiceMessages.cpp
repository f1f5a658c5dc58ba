#include "windows/ServiceMessages.h"
#include "services/AuthorizationController.h"
#include "services/GameBehaviourController.h"
#include "services/sdk/Publisher.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"

namespace Bramblewick {

void ServiceMessages::OnInjected() {
    authorization->onClientOutdated.Add(this, [this] { ShowOutdated(); });
}

void ServiceMessages::ShowOutdated() {
    auto update = [this] {
        publisher->Update();
        GameBehaviourController::Restart(world(), true);
    };
    uiManager->ShowSystemWindow(
        {.Data = SystemWindow::Data{.type = "oldclientversion"}, .OnSubmitCallback = {this, update}},
        TargetDialog::NEW);
}

}
