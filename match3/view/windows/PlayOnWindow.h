#pragma once
#include "match3/flow/LevelWindows.h"
#include "match3/view/windows/GoalRow.h"
#include "ui/SellingWindow.h"

namespace Bramblewick {
class TextInitializer;
struct Wallet;
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Match3 {

class BoosterGraphicSettings;

// Out of moves: how near the goals are, and what there is to play on with. Cancel gives the level up.
class Match3PlayOn : public SellingWindow {
public:
    using Data = PlayOnWindowData;
    void Initialize(const std::any& data) override;
    void Show() override;
    std::any ExampleData() const override;
    COMPONENT(Match3PlayOn, SellingWindow)
    REFLECT(nearness, goals, moves, movesCount, boosters, price, buttonBuy, coins)
private:
    Engine::Button* PriceButton() const override { return buttonBuy.get(); }
    void ShowPack();
    void Buy();
    Engine::Link<TextInitializer> nearness{this};
    Engine::Link<View::GoalRow> goals{this};
    Engine::Link<Engine::SceneObject> moves{this}, boosters{this};  // boosters: a place for each below it
    Engine::Link<Engine::Text> movesCount{this}, price{this}, coins{this};
    Engine::Link<Engine::Button> buttonBuy{this};
    Engine::Dependency<BoosterGraphicSettings> boosterGraphics{this};
    Engine::Dependency<Triggers::TriggerSystem> triggerSystem{this};
    Engine::Dependency<Wallet> wallet{this};
    Data info;
    bool bought = false;
};

}
