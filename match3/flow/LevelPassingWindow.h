#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

struct ConnectionState;
class TextInitializer;
class UiManager;
namespace Match3 {
class IMatch3Controller;
}
namespace Social {
class SocialController;
}

// A strip of the victory window: tell others of the level, or sign in first. It is there after hard levels and each
// tenth one, and goes once the level has been shared.
class FacebookLevelPassingWindow : public BaseBehaviour {
public:
    void Init();  // for the level that has just been won
    void Show(bool visible);
    COMPONENT(FacebookLevelPassingWindow, BaseBehaviour)
    REFLECT(buttonText, messageText, hardLevelImage, button)
protected:
    void OnAwake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void UpdateLabel();
    void OnClick();
    void Share();

    Engine::Link<TextInitializer> buttonText{this}, messageText{this};
    Engine::Link<Engine::SceneObject> hardLevelImage{this};
    Engine::Link<Engine::Button> button{this};
    Engine::Dependency<Social::SocialController> social{this};
    Engine::Dependency<Match3::IMatch3Controller> match3{this};
    Engine::Dependency<UiManager> uiManager{this};
    Engine::Dependency<ConnectionState> connection{this};
    bool isHard = false;
};

}
