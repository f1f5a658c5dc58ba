#pragma once
#include "farm/world/FarmHandlers.h"
#include "farm/world/FarmSettings.h"

namespace Bramblewick::Farm {

class BuildingOffer final : public BuildingForUpgrade {
public:
    BuildingOffer(
        const Settings::UpgradeBuildingSettings::BuildingData& kind, int toLevel, UpgradeBuildingHandler& farm)
        : data(kind), level(toLevel), handler(farm) {}
    Info::BuildingType Type() const override { return data.Type; }
    int Level() const override { return level; }
    int ResourceCount() const override { return LevelData().Cost; }
    bool AlreadyUpgraded() const override { return handler.IsAlreadyUpgrade(Type(), level); }
    Shop::ShopLockStatus LockStatus() const override {
        return handler.GetUpgradeStatus(Type(), level, ResourceCount());
    }
    bool Upgrade() override { return handler.TryUpgrade(*this); }
    const Settings::UpgradeBuildingSettings::UpgradeLevelData& LevelData() const {
        return data.Levels[std::size_t(level - 1)];
    }

private:
    const Settings::UpgradeBuildingSettings::BuildingData& data;
    int level;
    UpgradeBuildingHandler& handler;
};

}
