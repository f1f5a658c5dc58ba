#pragma once
#include "economy/ResourceInventoryController.h"
#include "farm/view/billboard/BaseShopController.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Events {

class AdventureController;

// The adventure's shop as others see it.
struct AdventureShopInfo : virtual Farm::Shop::BaseNewShopItemsInfo,
                           virtual Farm::Shop::BaseShopItemsInfo,
                           virtual Farm::Shop::BaseShopBehaviour,
                           virtual Farm::Shop::BaseNotifiedAnimalsHandler {};

// Sells animals for the buttons that closed stages bring. They live on the farm beyond its capacity.
class AdventureShop final : public Farm::Shop::BaseShopController, public AdventureShopInfo {
public:
    const char* componentName() const override { return "snowadventureshop"; }

protected:
    std::vector<Farm::Settings::FarmShopSettings::AnimalShopData> ShopAnimals() const override {
        return table->GetAnimals();
    }
    Farm::UI::BaseShopPanel* ShopPanel() const override { return panel.get(); }
    Farm::Info::AnimalPlacementType PlacementType() const override {
        return Farm::Info::AnimalPlacementType::IgnoredByCounter;
    }
    bool SpendResource(const ShopAnimal& animal) override { return goods->Spend(money, animal.Price()); }
    bool HaveEnoughResourceToBuy(const ShopAnimal& animal) const override {
        return goods->Get(money) >= animal.Price();
    }
    void OnBuyAnimal(const Farm::Info::AnimalInfo& animal) override;

private:
    static constexpr auto money = Wishes::Resource::SnowAdventureButton;
    Dependency<Farm::Settings::FarmShopSettings> table{this, "AdventureShop"};
    Dependency<ResourceInventoryController> goods{this};
    Reference<Farm::UI::BaseShopPanel> panel{this};
    Dependency<AdventureController> adventure{this, "AdventureEvent"};
};

}
