#include "services/sdk/LocalSocial.h"
#include "engine/console/Console.h"
#include "framework/core/Log.h"

namespace PublisherSdk {

static constexpr const char *receiver = "SocialCallbackHandler", *file = "account.json";

void LocalSocial::OnInjected() {
    state = sdk->Recall(file, State{});
    auto offer = [this](const char* method, auto call) { sdk->Offer("publisherSocialEngineWrapper", method, call); };
    offer("currentSocialId", [this] { return Id(); });
    offer("currentSocialDisplayName", [this] { return state.signedIn ? state.account : std::string(); });
    offer("isCurrentAuthenticated", [this] { return state.signedIn; });
    offer("isCurrentGuest", [this] { return !state.signedIn; });
    offer("isSocialInitialized", [] { return true; });
    offer("presentSignIn", [this] { SignIn(); });
    offer("presentProfile", [] { Lodestar::Log::Info("The test account has no page of its own"); });
    offer("logoutCurrentUser", [this] { SignOut(); });
    auto& console = Console::Of(*this);
    console.Add(this, "SocialAccount", "Who signs in next", [this](const std::string& name) {
        state.account = name;
        sdk->Remember(file, state);
    });
    console.Add(this, "SocialError", "Lets signing in fail; without a text it works again",
        [this](std::optional<std::string> error) {
            state.error = error.value_or("");
            sdk->Remember(file, state);
        });
}

void LocalSocial::SignIn() {
    if (!state.error.empty())
        return sdk->SendMessage(receiver, "SocialError|" + state.error);
    state.signedIn = true;
    sdk->Remember(file, state);
    sdk->SendMessage(receiver, "SocialLoggedIn");
}

void LocalSocial::SignOut() {
    state.signedIn = false;
    sdk->Remember(file, state);
    sdk->SendMessage(receiver, "SocialLoggedOut");
}

}
