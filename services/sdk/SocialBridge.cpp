#include "services/sdk/SocialBridge.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Log.h"

namespace Bramblewick {

void SocialBridge::Initialize(const std::function<void()>& onComplete) {
    static constexpr const char* name = "SocialCallbackHandler";
    if (auto* old = world().scenes.Find(name))
        old->DestroyNow();  // of a game before a restart
    auto* object = world().scenes.Create(name);
    object->dontDestroyOnLoad = true;
    object->AddComponent<SocialCallbackHandler>();
    if (onComplete)
        onComplete();
}

void SocialBridge::OnSocialStatusChanged(const std::string& message) {
    Log::Info("Social status changed {0}", message);
    if (message.starts_with("SocialLoggedIn"))
        loginStatusCallback(LoginStatus::SocialLoggedIn, {});
    else if (message.starts_with("SocialLoggedOut"))
        loginStatusCallback(LoginStatus::SocialLoggedOut, {});
    else if (message.starts_with("SocialError")) {
        auto bar = message.find('|');
        if (bar == std::string::npos)
            return;
        auto error = message.substr(bar + 1);
        loginStatusCallback(LoginStatus::SocialError, error.substr(0, error.find('|')));
    }
}

}
