#include "services/AuthorizationController.h"
#include "framework/link/AuthComponent.h"
#include "services/sdk/Publisher.h"

namespace Bramblewick {

void AuthorizationController::OnInjected() {
    auto id = publisher ? publisher->currentSocialId() : std::string();  // empty: nobody is signed in
    storage->OpenFor(id);
    auth->Login(id.empty() || serverCopy->IsGuests() ? Lodestar::InstallationId(world(), "guest") : id);
    rpcSystem->onRpcError.Add(this, [this](const Lodestar::ErrorArguments& error) {
        if (error.errorName == Lodestar::ErrorArguments::VersionOutdatedError &&
            !std::exchange(oldVersionWindowVisible, true))
            onClientOutdated();
    });
}

void AuthorizationController::SignIn() {
    if (publisher)
        publisher->PresentSignIn();
}

}
