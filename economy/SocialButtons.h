#pragma once
#include "engine/time/Routine.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/SagaInfo.h"

namespace Bramblewick {
class NetworkConnection;
class TextInitializer;
class UiManager;
namespace Social {
class SocialController;
}
namespace User {
class UserController;
class UserSettingsContainer;
}

// What both buttons that lead to signing in share. Beside a Button; the present for the first time stands on it.
class SocialButton : public BaseBehaviour {
public:
    COMPONENT(SocialButton, BaseBehaviour)
protected:
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;
    virtual void UpdateState() = 0;
    void SignIn();         // with a connection
    bool HasConnection();  // else it says what is missing
    virtual void ShowNoInternetWindow();

    Engine::Self<Engine::Button> button{this};
    Engine::Dependency<Social::SocialController> social{this};
    Engine::Dependency<User::UserController> player{this};
    Engine::Dependency<User::UserSettingsContainer> settings{this};
    Engine::Dependency<UiManager> uiManager{this};
    Engine::Dependency<NetworkConnection> connection{this};

private:
    Engine::Routine CheckLoginStatus();
    Engine::RoutineHandle checking;
};

// On the home screen, after some levels and until the present has been taken.
class FacebookLoginButton : public SocialButton {
public:
    COMPONENT(FacebookLoginButton, SocialButton)
    REFLECT(content, rewardText)
protected:
    void UpdateState() override;
    void OnAwake() override;

private:
    Engine::Link<Engine::SceneObject> content{this};  // all that is seen of it
    Engine::Link<Engine::Text> rewardText{this};
    Engine::Dependency<SagaInfo> saga{this};
};

// In the options: signs in, or opens the account's page.
class FacebookProfileButton : public SocialButton {
public:
    COMPONENT(FacebookProfileButton, SocialButton)
    REFLECT(label, rewardPanel, rewardText)
protected:
    void UpdateState() override;
    void OnAwake() override;

private:
    Engine::Link<TextInitializer> label{this};
    Engine::Link<Engine::SceneObject> rewardPanel{this};
    Engine::Link<Engine::Text> rewardText{this};
};

// The same beside the start button. The loading scene switches its object on once the game has started.
class FacebookStartProfileButton : public FacebookProfileButton {
public:
    COMPONENT(FacebookStartProfileButton, FacebookProfileButton)
protected:
    void ShowNoInternetWindow() override;
};

}
