#pragma once
#include "engine/scene/SceneManager.h"
#include "farm/view/billboard/BillboardData.h"
#include "farm/view/billboard/BillboardSettings.h"
#include "farm/world/Board.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/FarmSettings.h"
#include "farm/world/FarmViewHandlers.h"
#include "framework/core/Reference.h"
#include "framework/persistence/DataController.h"
#include "ui/WindowOptions.h"

namespace Bramblewick {
class Analytics;
struct SagaModificator;
struct Wallet;
class UiManager;
namespace Wishes::Sequence {
class WishesSequence;
}
}
namespace Bramblewick::Farm {
class FarmViewEventQueue;
namespace Settings {
class FarmBuildingSettings;
}
namespace Shop {
struct ShopItemsInfo;
class ShopItem;
}
namespace UI {
class FarmPanel;
}
}

namespace Bramblewick::Farm::Billboard {

struct BillboardState {
    bool RewardMustBeTaken = false;          // the newest land is done, its gift waits
    std::vector<std::string> finishedAreas;  // whose end has been noted: none is rewarded twice
    REFLECT(RewardMustBeTaken, finishedAreas)
};

// The task board is about the land that was opened last: buy each of its animals, raise them, improve its building.
// Then there is a gift, and the next land can be opened. The tasks aren't kept: they are worked out anew at each look.
class BillboardController : public DataController<BillboardState>,
                            public BillboardControllerHandler,
                            public BillboardControllerBuildingHandler,
                            public BillboardControllerAnimalHandler {
public:
    const char* componentName() const override { return "billboard"; }
    void OnInjected() override;

    void ShowBillboardWindow() override;
    void ShowWaitingGift() override;
    bool IsAvailable() const override;
    bool IsExistNotification() const override { return isExistNotification; }

    bool IsBillboardStandOnArea(const std::string& area) const override;
    int GetDistanceToCurrentArea(const std::string& area) const override;
    bool IsCurrentAreaCompleted() const override;
    bool IsLockAnimalByArea(Info::AnimalType type) const override;
    bool IsAreaCompleted(const std::string& area) const;
    bool IsAreaUnlocked(const std::string& area) const;  // or is the next to be opened

    // None: there is nothing to show. updateLastStateArea: the player looks at it now; the next look shows what has
    // changed since.
    std::optional<WindowOptions> GetBillboardWindowOptions(bool updateLastStateArea, bool onLoadScene);
    void CheckPossibleActionInBillboard(int countStars, const StateArea* stateArea = nullptr);
    void UpdateBillboard(const std::string& area);  // one of its tasks is done

protected:
    void Init() override {}

private:
    using Area = Settings::FarmArea;
    using AnimalEntry = Settings::FarmShopSettings::AnimalShopData;

    // ---- the present land ----
    const Area* FindArea(const std::string& name) const;
    const Area* CurrentArea() const;                // nullptr: none is open
    const Area* AreaAfter(const Area& area) const;  // nullptr: it is the last one
    std::vector<AnimalEntry> AnimalsOf(const Area& area) const;
    std::optional<Info::BuildingType> MainBuildingOf(const Area& area) const;
    AnimalController* FindAnimal(Info::AnimalType type) const;
    Info::BuildingController* FindBuilding(Info::BuildingType type) const;
    bool IsAreaCompleted(const Area& area) const;

    // ---- the board ----
    std::optional<StateArea> MakeBoard(const Area& area);  // none: nothing is left to do here
    std::optional<StateArea> MakeUnlockBoard(const Area& area);
    void AddAnimal(StateArea& board, const AnimalEntry& entry);
    void AddBuilding(StateArea& board, Info::BuildingController& building);
    void SceneLoaded();
    void FinishArea(const Area& area);
    void ShowGift(const Area& area, std::int32_t order);
    void SetBillboardActive(const Area& area, bool active);
    void CollectReward(FlyingInterfaceItemObject* gift);
    void InvokeShowNotification(bool state);
    void ShowTrueStars();  // some were taken from what is shown, but not from the player

    // ---- tasks ----
    bool IsSeen(Info::AnimalType type) const;  // it stands in the scene
    Shop::ShopItem* FindOffer(Info::AnimalType type) const;
    void BuyAnimal(Info::AnimalType type);
    void UpgradeAnimal(Info::AnimalType type);
    void UpgradeBuilding(Info::BuildingType type, int level);
    void RemoveBlocker(Info::BuildingType blocker);
    void ShowNotEnoughResource();

    template <class T> T* InScene() const { return core->world().scenes.FindComponent<T>(); }  // nullptr in a level

    std::optional<StateArea> lastStateArea;
    bool isExistNotification = false, isSceneLoadedOnce = false;
    Callback<> giftTaken;  // whoever opened it: ends the gift's turn in the queue

    Dependency<FarmControllerAreaHandler> areas{this, "MyFarm"};
    Dependency<FarmControllerAnimalHandler> animals{this, "MyFarm"};
    Dependency<FarmControllerBuildingHandler> buildings{this, "MyFarm"};
    Dependency<FarmControllerBlockerHandler> blockers{this, "MyFarm"};
    Dependency<UpgradeBuildingHandler> upgrades{this, "MyFarm"};
    Dependency<MyFarmLoader> loader{this, "MyFarm"};
    Dependency<FarmSettingsAdapter> settings{this};
    Dependency<Settings::FarmShopSettings> shopSettings{this, "FarmShop"};
    Dependency<Settings::UpgradeBuildingSettings> upgradeSettings{this};
    Reference<Settings::FarmBuildingSettings> buildingSettings{this};
    Dependency<Wishes::Sequence::WishesSequence> wishes{this};
    Dependency<BillboardSettings> billboardSettings{this};
    Reference<BillboardIconsSettings> icons{this};
    Dependency<Shop::ShopItemsInfo> shop{this};
    Dependency<SagaModificator> saga{this};
    Dependency<ResourceInventoryController> goods{this};
    Dependency<IRewardProvider> rewards{this};
    Dependency<Wallet> wallet{this};
    Dependency<UiManager> uiManager{this};
    Dependency<Analytics> analytics{this};
    Reference<FarmViewEventQueue> queue{this};
    Reference<UI::FarmPanel> panel{this};
};

}
