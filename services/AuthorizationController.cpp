#include "services/AuthorizationController.h"
#include "framework/link/AuthComponent.h"

namespace Bramblewick {

void AuthorizationController::OnInjected() {
    auto id = social ? social->CurrentSocialId() : std::string();
    auth->Login(id.empty() ? Lodestar::InstallationId(world(), "guest") : id);
    rpcSystem->onRpcError.Add(this, [this](const Lodestar::ErrorArguments& error) {
        if (error.errorName == Lodestar::ErrorArguments::VersionOutdatedError &&
            !std::exchange(oldVersionWindowVisible, true))
            onClientOutdated();
    });
}

void AuthorizationController::SignIn() {
    if (social)
        social->PresentSignIn();
}

}
