#pragma once
#include "farm/world/BuildingSettings.h"
#include "farm/world/FarmControllers.h"

namespace Bramblewick {
class Analytics;
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Farm {

// The controller of one saved building. It writes into the farm's own record, which outlives it.
class FarmBuilding : public Info::BuildingController {
public:
    Engine::Event<const std::string&> OnBuildingUpgraded;  // with its land, once the new picture is shown

    FarmBuilding(Info::BaseBuildingState& record, const Settings::FarmBuildingSettings::BuildingData& kind)
        : state(record), data(kind) {}

    const Info::BuildingState& State() const override { return state; }
    int MaxLevel() const override { return int(data.upgradeInfos.size()); }
    void MoveTo(Point position) override;
    void SetSkin(const std::string& key) override { state.Skin = key; }
    void Upgrade(bool notifySkinChanged) override;
    void NotifySkinChanged() override;
    Info::ClearableBuildingState* Clearable() override;

private:
    Info::BaseBuildingState& state;
    const Settings::FarmBuildingSettings::BuildingData data;
    Dependency<Analytics> analytics{this};
    Dependency<Triggers::TriggerSystem> triggers{this};
};

// The key and record under which a building that can be cleared is saved.
inline constexpr const char* clearableInfo = "Bramblewick.Farm.Info.ClearableBuildingInfo";
inline constexpr const char* clearableState = "Bramblewick.Farm.Info.ClearableBuildingState";

}
