#pragma once
#include "engine/time/Routine.h"
#include "match3/flow/LevelWindows.h"
#include "ui/SellingWindow.h"

namespace Bramblewick {
class TextInitializer;
}

namespace Bramblewick::Match3 {

class Match3LivesController;

// The player's hearts, the time until the next one, and the way to all of them at once.
class Match3NoLivesWindow : public SellingWindow {
public:
    using Data = NoLivesWindowData;
    void Initialize(const std::any& data) override;
    void Show() override;
    void UpdateMe() override;
    std::any ExampleData() const override { return Data{.Price = 100}; }
    COMPONENT(Match3NoLivesWindow, SellingWindow)
    REFLECT(hearts, infinityIcon, brokenHeart, timeHearts, timerTitle, timerText, description, title, buttonRefill,
        price, buttonOk)
private:
    Engine::Button* PriceButton() const override { return buttonRefill.get(); }
    void UpdateVisuals();
    void ShowHearts(float lives);  // with the part of the next one that has grown
    void RefillLives();
    Engine::Routine ShowAnimationBuy();

    Engine::Link<Engine::SceneObject> hearts{this}, infinityIcon{this}, brokenHeart{this}, timeHearts{this};
    Engine::Link<TextInitializer> title{this}, timerTitle{this}, description{this};
    Engine::Link<Engine::Text> timerText{this}, price{this};
    Engine::Link<Engine::Button> buttonRefill{this}, buttonOk{this};
    Engine::Dependency<Match3LivesController> lives{this};
    Data info;
    bool refilled = false;
};

}
