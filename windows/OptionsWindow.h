#pragma once
#include "framework/core/Offered.h"
#include "ui/WindowBehaviour.h"

namespace Lodestar {
class LoginInfo;
class Version;
}
namespace Bramblewick {

namespace Audio {
class AudioManager;
}
class PlacementIntegrator;
struct PublisherGeneral;
struct RegisterNotificationService;
class StringsController;
class UiManager;
class UISwitcher;

// The player's settings, the ways to help, credits and profile, and what a helper needs to know of this game.
class OptionsWindow : public WindowBehaviour {
public:
    void Initialize(const std::any& data) override;
    void Showed() override;
    COMPONENT(OptionsWindow, WindowBehaviour)
    REFLECT(soundSwitcher, musicSwitcher, notificationSwitcher, supportButton, creditsButton, termServiceButton,
        privacyPolicyButton, changeNameButton, informationText)
private:
    void SetSwitches();
    void ApplySwitches();
    void OnClick(Engine::Link<Engine::Button>& button, std::function<void()> action);
    void ShowInformation();

    Engine::Dependency<Audio::AudioManager> audioManager{this};
    Engine::Dependency<RegisterNotificationService> notificationService{this};
    Engine::Dependency<StringsController> stringsController{this};
    Engine::Dependency<PublisherGeneral> publisher{this};
    Engine::Dependency<PlacementIntegrator> placements{this};
    Engine::Dependency<UiManager> uiManager{this};
    Engine::Dependency<Lodestar::LoginInfo> loginInfo{this};
    Engine::Dependency<Lodestar::Version> version{this};

    Engine::Link<UISwitcher> soundSwitcher{this}, musicSwitcher{this}, notificationSwitcher{this};
    Engine::Link<Engine::Button> supportButton{this}, creditsButton{this}, termServiceButton{this},
        privacyPolicyButton{this}, changeNameButton{this};
    Engine::Link<Engine::Text> informationText{this};
};

// One language to choose; it shows whether it is the present one.
class OptionsLanguageButton : public BaseBehaviour {
public:
    Engine::Event<const std::string&> Clicked;  // with the language
    void SubscribeToEvents() override;
    void UnsubscribeFromEvents() override;
    COMPONENT(OptionsLanguageButton, BaseBehaviour)
    REFLECT(language, chosenMark)
protected:
    void OnAwake() override;

private:
    void ShowChosen();
    std::string language;  // of a device: "de"
    Engine::Link<Engine::SceneObject> chosenMark{this};
    Engine::Dependency<StringsController> stringsController{this};
    Engine::Self<Engine::Button> button{this};
};

// On a button of any scene: opens the options.
class SettingsButton : public BaseBehaviour {
public:
    void ShowSettings();
    COMPONENT(SettingsButton, BaseBehaviour)
protected:
    void OnAwake() override;

private:
    Engine::Dependency<UiManager> uiManager{this};
    Engine::Self<Engine::Button> button{this};
};

}
