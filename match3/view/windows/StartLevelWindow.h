#pragma once
#include "engine/assets/Sprite.h"
#include "framework/core/Reference.h"
#include "match3/flow/LevelWindows.h"
#include "match3/view/windows/GoalRow.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {
class TextInitializer;
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Match3 {

class BoostersSectionBehaviour;
class IMatch3Controller;

// What is to be done in the started level; play begins it. After a loss it offers the same level again.
class Match3StartLevelWindow : public WindowBehaviour {
public:
    using Data = StartLevelWindowData;
    void Initialize(const std::any& data) override;
    void Show() override;
    void Showed() override;
    std::any ExampleData() const override { return Data{}; }

    // What differs between an ordinary level and a hard one.
    struct Look {
        Engine::SpriteRef header, back;
        Engine::Color outline;
        REFLECT(header, back, outline)
    };
    COMPONENT(Match3StartLevelWindow, WindowBehaviour)
    REFLECT(panel, goals, boosters, headerImage, backImage, levelTitle, hardSign, caption, playButton, playButtonText,
        heartPopup, heartPopupIcon, brokenHeart, infinityHeart, normal, hard, height, heightWithBoosters, signHeight)
private:
    void GoToMatch3();
    void MakeRoomForSign(bool room);
    Engine::Link<Engine::SceneObject> panel{this}, hardSign{this}, heartPopup{this};
    Engine::Link<BoostersSectionBehaviour> boosters{this};
    Engine::Link<View::GoalRow> goals{this};
    Engine::Link<Engine::Image> heartPopupIcon{this};
    Engine::SpriteRef brokenHeart, infinityHeart;
    Engine::Link<Engine::Image> headerImage{this}, backImage{this};
    Engine::Link<Engine::Text> levelTitle{this};
    Engine::Link<TextInitializer> caption{this}, playButtonText{this};
    Engine::Link<Engine::Button> playButton{this};
    Look normal, hard;
    float height = 560, heightWithBoosters = 870, signHeight = 104;
    float lowered = 0;  // by how much the parts below the sign stand lower than the template says
    Data info;
    Engine::Dependency<IMatch3Controller> match3Controller{this};
    Engine::Dependency<Triggers::TriggerSystem> triggerSystem{this};
};

}
