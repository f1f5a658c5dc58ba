#include "services/AuthorizationController.h"
#include "framework/persistence/AuthComponent.h"

namespace Bramblewick {

SocialLogin* AuthorizationController::Social() const {
    auto& container = core->DiContainer();
    return container.Has(&typeId<SocialLogin>) ? &container.Resolve<SocialLogin>() : nullptr;
}

void AuthorizationController::OnInjected() {
    auto social = Social();
    auto id = social ? social->CurrentSocialId() : std::string();
    auth->Login(id.empty() ? Lodestar::InstallationId(world(), "guest") : id);
    rpcSystem->onRpcError.Add(this, [this](const Lodestar::ErrorArguments& error) {
        if (error.errorName == Lodestar::ErrorArguments::VersionOutdatedError &&
            !std::exchange(oldVersionWindowVisible, true))
            onClientOutdated();
    });
}

void AuthorizationController::SignIn() {
    if (auto social = Social())
        social->PresentSignIn();
}

}
