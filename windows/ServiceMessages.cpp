#include "windows/ServiceMessages.h"
#include "services/AuthorizationController.h"
#include "services/GameBehaviourController.h"
#include "services/sdk/Publisher.h"
#include "text/Strings.h"
#include "ui/elements/PlatformDialog.h"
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

void ServiceMessages::Propose(Callback<> onAccepted) {
    auto& strings = Strings::Of(world());
    auto& dialog = PlatformDialog::Of(world());
    dialog.SetButtonLabel(strings.Get("propose_notification_ok"), strings.Get("propose_notification_cancel"));
    dialog.Show(strings.Get("propose_notification_title"), strings.Get("propose_notification_description"),
        PlatformDialog::Type::OKCancel, std::move(onAccepted));
}

}
