#include "match3/boosters/BoosterPackBuyWindow.h"
#include "match3/boosters/BoosterGraphicSettings.h"
#include "match3/boosters/DiamondsPanel.h"
#include "services/Analytics.h"
#include "text/TextInitializer.h"

namespace Bramblewick::Match3 {

void BoosterPackBuyWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* given = std::any_cast<Data>(&data);
    if (!given)
        return Corrupted();
    info = *given;
    isBought = false;
    buttonBuy->onClick.Remove(this);
    buttonBuy->onClick.Add(this, [this] { Buy(); });

    title->Show(KeyFor("help_booster_window_title_", info.Pack.type));
    description->SetParameters({info.Pack.booster.count});
    description->Show(KeyFor("booster_pack_buy_description_", info.Pack.type));
    countBoosters->SetParameters({info.Pack.booster.count});
    countBoosters->Fill();
    iconBooster->sprite = settingsGraphic->GetBoosterSprite(ToBooster(info.Pack.type));
    countCurrency->SetText(std::to_string(info.Pack.price));
}

void BoosterPackBuyWindow::Show() {
    WindowBehaviour::Show();
    placements->LogPlacement(Placements::BoostersMenuOpen);
}

void BoosterPackBuyWindow::Close(const Callback<>& onClose) {
    WindowBehaviour::Close(onClose);
    placements->LogPlacement(Placements::BoostersMenuClosed);
}

void BoosterPackBuyWindow::Buy() {
    if (isBought)
        return;
    info.OnBuy({this, [this] {
                    isBought = true;
                    coinsPanel->Pay(3, buttonBuy->object(), {this, [this] { Submit(); }});
                }});
}

std::any BoosterPackBuyWindow::ExampleData() const {
    return Data{.Pack = {.type = BoosterPackType::PassiveAOEBombs,
                    .price = 120,
                    .booster = {.type = BoosterType::PassiveAOEBombs, .count = 3}}};
}

}
