#pragma once
#include "match3/flow/LevelWindows.h"
#include "ui/SellingWindow.h"

namespace Bramblewick::Match3 {

class BoosterGraphicSettings;
class BoosterInventory;

// After losses in a row: one booster to take into the next attempt, owned or to be bought.
class Match3HelpBoosterWindow : public SellingWindow {
public:
    using Data = HelpBoosterWindowData;
    void Initialize(const std::any& data) override;
    void Show() override;
    std::any ExampleData() const override {
        return Data{.BoosterType = BoosterType::PassiveAOEBombs, .Count = 3, .Price = 120, .SelectBooster = {}};
    }
    COMPONENT(Match3HelpBoosterWindow, SellingWindow)
    REFLECT(boosterImage, boosterCount, titleText, descriptionText, buyButton, useButton, price)
private:
    Engine::Button* PriceButton() const override { return buyButton.get(); }
    void SelectBooster();
    Engine::Link<Engine::Image> boosterImage{this};
    Engine::Link<Engine::Text> boosterCount{this}, titleText{this}, descriptionText{this}, price{this};
    Engine::Link<Engine::Button> buyButton{this}, useButton{this};
    Engine::Dependency<BoosterGraphicSettings> boosterGraphics{this};
    Engine::Dependency<BoosterInventory> boosterInventory{this};
    Data info;
    bool selected = false;
};

}
