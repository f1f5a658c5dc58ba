#include "services/AuthorizationController.h"
#include "framework/core/Log.h"
#include "framework/link/AuthComponent.h"
#include "services/sdk/Publisher.h"

namespace Bramblewick {

std::string AuthorizationController::SocialId() const {
    try {
        return publisher ? publisher->currentSocialId() : std::string();
    } catch (const std::runtime_error& error) {  // the game starts without its publisher, too
        Log::Warning(std::string("The publisher doesn't say who is signed in: ") + error.what());
        return {};
    }
}

void AuthorizationController::OnInjected() {
    auto id = SocialId();
    auth->Login(id.empty() ? Lodestar::InstallationId(world(), "guest") : id);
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
