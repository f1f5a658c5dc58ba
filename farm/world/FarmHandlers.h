#pragma once
#include "farm/world/FarmControllers.h"
#include "farm/world/ShopLockStatus.h"

// The farm as others see it. All of these are offered by the farm's controller under the name "MyFarm":
//     Dependency<FarmControllerAreaHandler> areas{this, "MyFarm"};
namespace Bramblewick::Farm {

namespace Settings {
struct FarmArea;
}

class FarmControllerAnimalHandler {
public:
    Engine::Event<> OnAnimalsInitialized, OnAnimalBought;
    Engine::Event<Info::AnimalType> OnAnimalUpgraded;

    virtual bool AddAnimal(const Info::AnimalInfo& animal) = 0;  // false: its farm isn't there, nothing has changed
    virtual void RemoveAnimal(const Info::AnimalInfo& animal) = 0;
    virtual bool HasFreeSpaceForNewAnimal() const = 0;
    virtual AnimalController* ZoomAnimal() const = 0;  // the one in the close-up, also in the next scene
    virtual void SetZoomAnimal(AnimalController* animal) = 0;
    virtual std::vector<AnimalController*> AllAnimals() const = 0;
    virtual std::vector<AnimalController*> FarmAnimals() const = 0;  // those that count
    virtual AnimalController* LastUpgradedAnimal() const = 0;
    virtual std::string GetAnimalShopName(Info::AnimalType type) const = 0;

protected:
    ~FarmControllerAnimalHandler() = default;
};

class FarmControllerBuildingHandler {
public:
    Engine::Event<Info::BuildingType> OnBuildingUpgradeStarted;  // it is paid for
    Engine::Event<const std::string&> OnBuildingUpgraded;        // its land; its new picture is shown

    virtual void AddBuilding(Info::BuildingType type, Point position) = 0;
    // onComplete once it is gone from the screen, onUnlockCamera once the camera is back.
    virtual void RemoveBuilding(
        const Info::BuildingState& building, Callback<> onComplete, Callback<> onUnlockCamera) = 0;
    virtual std::vector<Info::BuildingController*> Buildings() const = 0;

protected:
    ~FarmControllerBuildingHandler() = default;
};

class MyFarmLoader {
public:
    Engine::Event<> onFarmLoaded;  // scene and view are ready

    virtual void LoadMyFarm() = 0;  // as soon as no other scene is on its way
    virtual void LoadFarm(FarmId farm) = 0;
    virtual bool IsFarmLoad(FarmId farm) const = 0;  // the player has been there
    virtual std::string CurrentFarm() const = 0;

protected:
    ~MyFarmLoader() = default;
};

class FarmControllerAreaHandler {
public:
    Engine::Event<const std::string&> OnAreaUnlockStarted, OnAreaUnlocked;
    Engine::Event<const std::string&, Info::BuildingType> OnAreaUnlockedReward;  // and its main building

    virtual std::string LastUnlockedFarmArea() const = 0;  // empty: none is open
    virtual std::string CurrentVisibleFarmArea() const = 0;
    virtual void SetCurrentVisibleFarmArea(const std::string& area) = 0;
    virtual bool IsAreaUnlocked(const std::string& area) const = 0;
    virtual const std::vector<std::string>& UnlockedAreas() const = 0;  // in the order in which they were opened
    virtual const Settings::FarmArea* GetLessAnimalsToUpgradeArea() const = 0;

protected:
    ~FarmControllerAreaHandler() = default;
};

class FarmControllerBlockerHandler {
public:
    virtual bool IsBlocker(Info::BuildingType type) const = 0;
    virtual bool IsEnoughMoneyToRemoveBlocker(Info::BuildingType type) const = 0;
    virtual bool IsEnoughAnimalsCountToRemoveBlocker(Info::BuildingType type) const = 0;
    virtual bool HasPreviousBlockerRemoved(Info::BuildingType type) const = 0;
    virtual bool TryToRemoveBlocker(Info::BuildingType type) = 0;  // opens its land

protected:
    ~FarmControllerBlockerHandler() = default;
};

// The next steps of a building that can be bought.
class BuildingForUpgrade {
public:
    virtual Info::BuildingType Type() const = 0;
    virtual int Level() const = 0;          // the one that it leads to
    virtual int ResourceCount() const = 0;  // stars
    virtual bool AlreadyUpgraded() const = 0;
    virtual Shop::ShopLockStatus LockStatus() const = 0;  // at this moment
    virtual bool Upgrade() = 0;                           // false: nothing was paid
protected:
    ~BuildingForUpgrade() = default;
};

class UpgradeBuildingHandler {
public:
    virtual std::vector<BuildingForUpgrade*> BuildingsForUpgrade() const = 0;
    virtual BuildingForUpgrade* GetBuilding(Info::BuildingType type, int level) const = 0;
    virtual bool IsAlreadyUpgrade(Info::BuildingType type, int level) const = 0;
    virtual bool TryUpgrade(BuildingForUpgrade& offer) = 0;
    virtual Shop::ShopLockStatus GetUpgradeStatus(Info::BuildingType type, int level, int cost) const = 0;

protected:
    ~UpgradeBuildingHandler() = default;
};

struct FarmControllerStateHandler {
    Callback<> StateModified;  // after each save
protected:
    ~FarmControllerStateHandler() = default;
};

struct GeneralFarmInfo {
    virtual FarmId ActiveFarm() const = 0;

protected:
    ~GeneralFarmInfo() = default;
};

struct FarmInformationHandler {
    virtual bool IsFarmUnlocked(const std::string& farm) const = 0;

protected:
    ~FarmInformationHandler() = default;
};

struct AnimalMigrationInfo {
    Info::AnimalType type{};
    int cost = 0, level = 0;
};
struct AreaMigrationInfo {
    std::string area;
    int cost = 0;
};

// Read by migrations of other rooms' saves.
class FarmControllerMigrationHandler {
public:
    virtual std::vector<AnimalMigrationInfo> GetAnimals() const = 0;  // without event animals, by level
    virtual std::vector<AnimalMigrationInfo> GetAnimals(const std::vector<Info::AnimalType>& without) const = 0;
    virtual std::vector<AnimalMigrationInfo> GetAnimals(const std::vector<Info::AnimalArchetype>& without) const = 0;
    virtual std::vector<AreaMigrationInfo> GetUnlockedAreas() const = 0;

protected:
    ~FarmControllerMigrationHandler() = default;
};

}
