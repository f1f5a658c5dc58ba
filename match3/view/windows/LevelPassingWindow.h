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
enum class ShareEvent : std::int32_t;
}

// A strip of a window: tell others of the level or the farm, or sign in first. After a level it is there when that was
// hard or each tenth one. It goes once something has been shared.
class FacebookLevelPassingWindow : public BaseBehaviour {
public:
    void Init();  // for the level that has just been won
    void InitForFarm();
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
    Social::ShareEvent event{};
};

}
