#include "cheats/CheaterModule.h"
#include "cheats/Module.h"
#include "economy/ResourceInventoryController.h"
#include "match3/flow/IMatch3Lives.h"

// Events that come and go.
namespace Bramblewick::Cheater {

class SnowAdventureMoneyModule : public CheaterModule {
    std::string Name() const override { return "Snow Adv. Money"; }
    void Activate() override {
        Cheats = {
            {"Add 10 buttons", [this] { goods->Add(buttons, 10); }},
            {"Spend 10 buttons", [this] { goods->Spend(buttons, 10); }},
            {"Add 1000 buttons", [this] { goods->Add(buttons, 1000); }},
            {"Spend 1000 buttons", [this] { goods->Spend(buttons, 1000); }},
            {"Spend all buttons", [this] { goods->Spend(buttons, goods->Get(buttons)); }},
        };
    }
    static constexpr auto buttons = Wishes::Resource::SnowAdventureButton;
    Dependency<ResourceInventoryController> goods{this};
};

class SnowAdventureLivesModule : public CheaterModule {
    std::string Name() const override { return "Adventure Lives"; }
    bool IsActive() const override { return bool(lives); }
    void Activate() override {
        Cheats = {
            {"Add Live", [this] { lives->RestoreLife(); }},
            {"Spend Live", [this] { lives->TryLoseLife(); }},
            {"Refill Lives", [this] { lives->RestoreAllLives(); }},
        };
    }
    Offered<Match3::IMatch3Lives> lives{this, "AdventureEvent"};
};

void EventCheats(Injectables& module) {
    module.Record<SnowAdventureMoneyModule, CheaterModule>();
    module.Record<SnowAdventureLivesModule, CheaterModule>();
}

}
