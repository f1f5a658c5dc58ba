#include "cheats/CheaterModule.h"
#include "cheats/Module.h"
#include "cheats/Rows.h"
#include "economy/ResourceInventoryController.h"
#include "economy/Wallet.h"
#include "engine/console/Console.h"
#include "framework/core/Tools.h"
#include <imgui/imgui.h>

// What the player owns.
namespace Bramblewick::Cheater {

class CurrencyCheaterModule : public CheaterModule {
    std::string Name() const override { return "Currency"; }
    void Activate() override {
        auto& console = Engine::Console::Of(*this);
        console.Add(
            this, "AddCoins", "Gives diamonds", [this](int number) { wallet->AddCoins(number, "cheats", "", true); });
        console.Add(this, "SpendCoins", "Spends diamonds; with too few the bank opens",
            [this](int number) { wallet->SpendDiamonds(number, "cheats", {}, true); });
        Cheats = {
            {"Add 100 coins", [this] { Run("AddCoins 100"); }},
            {"Add 1000 coins", [this] { Run("AddCoins 1000"); }},
            {"Spend 100 coins", [this] { Run("SpendCoins 100"); }},
            {"Spend 1000 coins", [this] { Run("SpendCoins 1000"); }},
        };
    }
    Dependency<Wallet> wallet{this};
};

class ResourcesCheaterModule : public CheaterModule {
    std::string Name() const override { return "Resources"; }
    bool IsActive() const override { return Tools::IsFarmScene(Scene()); }
    void Activate() override {
        Cheats = {{.OnDraw = [this] { DrawResource(Wishes::Resource::Star); }}};
    }
    void DrawResource(Wishes::Resource resource) {
        Caption(ToText(resource));
        int held = goods->Get(resource);
        auto text = std::to_string(held);
        if (int step = StepRow(text, "-", "+"))
            goods->Add(resource, step);
        else if (auto wanted = WholeNumber(text.empty() ? "0" : text); wanted && *wanted != held)
            goods->Set(resource, *wanted);
    }
    Dependency<ResourceInventoryController> goods{this};
};

void PlayerCheats(Injectables& module) {
    module.Record<CurrencyCheaterModule, CheaterModule>();
    module.Record<ResourcesCheaterModule, CheaterModule>();
}

}
