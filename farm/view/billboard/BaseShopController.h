#pragma once
#include "farm/world/FarmHandlers.h"
#include "farm/world/ShopItem.h"
#include "framework/core/Offered.h"
#include "framework/core/SagaInfo.h"
#include "framework/link/Migrations.h"
#include "framework/persistence/DataController.h"

namespace Bramblewick {
struct PlayerState;
class ResourceIcons;
namespace Narrative {
class NarrativeEvent;
}
namespace Triggers {
class TriggerSystem;
}
}
namespace Bramblewick::Farm::Billboard {
class BillboardControllerAnimalHandler;
}
namespace Bramblewick::Wishes {
class WishController;
}
namespace Bramblewick::Farm::UI {
class BaseShopPanel;
}

namespace Bramblewick::Farm::Shop {

namespace Info {
struct ShopState {
    std::vector<Farm::Info::AnimalType> animals;  // that the player has bought here
    REFLECT(animals)
};
}

// What every shop of animals does: the farm's and an event's. Each has its own table, its own money and its own panel.
class BaseShopController : public DataController<Info::ShopState>,
                           public virtual BaseNewShopItemsInfo,
                           public virtual BaseShopItemsInfo,
                           public virtual BaseShopBehaviour,
                           public virtual BaseNotifiedAnimalsHandler {
public:
    using AnimalType = Farm::Info::AnimalType;

    // One kind that is sold. It lives as long as its shop.
    class ShopAnimal final : public ShopItem {
    public:
        ShopAnimal(BaseShopController& owner, Settings::FarmShopSettings::AnimalShopData entry);
        int Price() const override { return shopData.Cost; }
        ShopLockStatus LockStatus() const override { return shop.StatusOf(*this); }
        void SetupListElement(ListView& list, ListElement& row, Callback<ShopItem&> onClick) override;
        bool TryBuy() override { return shop.BuyAnimal(*this); }
        const Settings::FarmShopSettings::AnimalShopData& ShopData() const override { return shopData; }
        AnimalType Type() const { return shopData.Type; }
        std::string GetLockReason() const;  // in the player's language

    private:
        friend class BaseShopController;
        BaseShopController& shop;
        Settings::FarmShopSettings::AnimalShopData shopData;
        Farm::Info::AnimalInfo animalInfo;  // of the animal that a purchase brings
        Callback<ShopItem&> onClick;
    };

    void OnInjected() override;
    bool HasNewAnimals() override;
    void UpdateAll() override { PrepareShopAnimals(false); }
    std::vector<ShopItem*> Animals() const override { return {animals.begin(), animals.end()}; }
    void Open() override {}
    void Close() override {}
    std::vector<AnimalType> AnimalsThatCanBeNotified() override;
    void NotifyAboutAnimal(AnimalType type) override { notifiedAnimals.insert(type); }
    bool IsAnimalBought(AnimalType type) const;
    // What the first farm sells, whichever one is shown; nothing in shops that aren't the farm's.
    virtual std::vector<Settings::FarmShopSettings::AnimalShopData> FarmShopAnimals() const { return {}; }

protected:
    void Init() override { PrepareShopAnimals(true); }
    // Of a save from before this record: whatever lives on the farm was bought.
    void FillFromFarm();

    // ---- what a shop supplies ----
    virtual UI::BaseShopPanel* ShopPanel() const { return nullptr; }  // closed by a purchase
    virtual std::vector<Settings::FarmShopSettings::AnimalShopData> ShopAnimals() const = 0;
    virtual Farm::Info::AnimalPlacementType PlacementType() const = 0;
    virtual bool SpendResource(const ShopAnimal& animal) = 0;  // false: nothing was paid
    virtual bool HaveEnoughResourceToBuy(const ShopAnimal& animal) const = 0;
    virtual void OnBuyAnimal(const Farm::Info::AnimalInfo& animal) { farm->AddAnimal(animal); }

    // Event animals come home to the first farm, which is always there.
    bool IsFarmOpen(Settings::Source source) const;

private:
    void PrepareShopAnimals(bool initialPrepare);
    ShopLockStatus StatusOf(const ShopAnimal& animal) const;
    bool BuyAnimal(ShopAnimal& animal);

    std::vector<std::unique_ptr<ShopAnimal>> made;  // each once, whatever list it is in
    std::vector<ShopAnimal*> animals;
    std::set<AnimalType> newAnimals, notifiedAnimals, shownInShopAnimals;
    bool hasNewAnimals = false;

    Dependency<FarmControllerAnimalHandler> farm{this, "MyFarm"};
    Dependency<FarmInformationHandler> farms{this, "MyFarm"};
    Dependency<Billboard::BillboardControllerAnimalHandler> billboard{this};
    Dependency<PlayerState> playerState{this};
    Dependency<SagaInfo> saga{this};
    Dependency<Triggers::TriggerSystem> triggers{this};
    Dependency<MigrationEvents> migrationEvents{this};
    Dependency<ResourceIcons> resourceIcons{this};
    Offered<Wishes::WishController> wishes{this};
    Offered<Narrative::NarrativeEvent> narrative{this};
};

}
