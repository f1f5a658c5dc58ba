#pragma once
#include "economy/ResourceInventoryController.h"
#include "farm/view/billboard/BaseShopController.h"

namespace Bramblewick::Farm::Shop {

// The farm's own shop: its animals cost stars. It has no panel, the task board sells them.
class ShopController final : public BaseShopController,
                             public NewShopItemsInfo,
                             public ShopItemsInfo,
                             public ShopBehaviour,
                             public NotifiedAnimalsHandler {
public:
    const char* componentName() const override { return "shop"; }
    void OnInjected() override;
    std::vector<Settings::FarmShopSettings::AnimalShopData> FarmShopAnimals() const override {
        return shopSettings->GetAnimals("Farm");
    }

protected:
    std::vector<Settings::FarmShopSettings::AnimalShopData> ShopAnimals() const override {
        return shopSettings->GetAnimals(loader->CurrentFarm());
    }
    Farm::Info::AnimalPlacementType PlacementType() const override { return Farm::Info::AnimalPlacementType::Default; }
    bool SpendResource(const ShopAnimal& animal) override { return goods->SpendStars(animal.Price()); }
    bool HaveEnoughResourceToBuy(const ShopAnimal& animal) const override { return goods->Stars() >= animal.Price(); }

private:
    Dependency<Settings::FarmShopSettings> shopSettings{this, "FarmShop"};
    Dependency<MyFarmLoader> loader{this, "MyFarm"};
    Dependency<ResourceInventoryController> goods{this};
};

}
