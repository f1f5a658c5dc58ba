#pragma once
#include "framework/core/Callback.h"
#include "services/sdk/EngineMessageHandler.h"

namespace Bramblewick {

enum class LoginStatus : std::int32_t { SocialLoggedIn, SocialLoggedOut, SocialError };
ENUM(LoginStatus, SocialLoggedIn, SocialLoggedOut, SocialError)

// How signing in and out ends, from the publisher's library to the one who asked last.
class SocialBridge : public Object {
public:
    using StatusCallback = Callback<LoginStatus, const std::string&>;  // the text: what went wrong

    void Initialize(const std::function<void()>& onComplete = {});  // makes the object that the library addresses
    void SetLoginStatusCallback(StatusCallback callback) { loginStatusCallback = std::move(callback); }
    void OnSocialStatusChanged(const std::string& message);  // "SocialLoggedIn", "SocialError|why"

private:
    StatusCallback loginStatusCallback;
};

// Made by SocialBridge, on an object of its own.
class SocialCallbackHandler : public Component, public PublisherSdk::MessageReceiver {
public:
    COMPONENT(SocialCallbackHandler, Component, PublisherSdk::MessageReceiver)
    void ReceiveMessage(const std::string& message) override { bridge->OnSocialStatusChanged(message); }

private:
    Dependency<SocialBridge> bridge{this};
};

}
