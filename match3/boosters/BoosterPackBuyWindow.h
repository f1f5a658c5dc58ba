#pragma once
#include "match3/boosters/BoosterShopSettings.h"
#include "ui/SellingWindow.h"

namespace Bramblewick {
class PlacementIntegrator;
class TextInitializer;
}

namespace Bramblewick::Match3 {

class BoosterGraphicSettings;
class DiamondsPanel;

// Offers one pack of boosters. When it is bought diamonds fly to the button, and the window closes.
class BoosterPackBuyWindow : public SellingWindow {
public:
    struct Data {
        BoosterPack Pack;
        Callback<Callback<>> OnBuy = {};  // calls back once it is bought
    };
    void Initialize(const std::any& data) override;
    void Show() override;
    void Close(const Callback<>& onClose) override;
    std::any ExampleData() const override;
    COMPONENT(BoosterPackBuyWindow, SellingWindow)
    REFLECT(title, description, iconBooster, countBoosters, countCurrency, buttonBuy, coinsPanel)
private:
    Engine::Button* PriceButton() const override { return buttonBuy.get(); }
    void Buy();

    Engine::Link<TextInitializer> title{this}, description{this}, countBoosters{this};
    Engine::Link<Engine::Image> iconBooster{this};
    Engine::Link<Engine::Text> countCurrency{this};
    Engine::Link<Engine::Button> buttonBuy{this};
    Engine::Link<DiamondsPanel> coinsPanel{this};
    Data info;
    bool isBought = false;

    Engine::Dependency<PlacementIntegrator> placements{this};
    Engine::Dependency<BoosterGraphicSettings> settingsGraphic{this};
};

}
