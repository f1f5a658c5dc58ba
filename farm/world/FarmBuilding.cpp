/*
 * Changes one building's saved record and raises events about it. An upgrade sets the level and
 * its skin together, but OnBuildingUpgraded follows only when whoever shows the new skin calls
 * back.
 */
#include "farm/world/FarmBuilding.h"
#include "services/Analytics.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Farm {

void FarmBuilding::MoveTo(Point position) {
    state.Position = position;
    OnPositionChanged();
    OnModified();
}

void FarmBuilding::Upgrade(bool notifySkinChanged) {
    const int old = state.Level;
    // With 3 levels it climbs to 3 and stays there; level 1 takes the skin at index 0. With no
    // levels it stays at 0 and the list is not touched.
    state.Level = std::min(MaxLevel(), old + 1);
    if (state.Level > 0)
        state.Skin = data.upgradeInfos[std::size_t(state.Level - 1)].skinKey;
    OnModified();
    if (notifySkinChanged)
        NotifySkinChanged();
    if (state.Level != old)
        analytics->LogEvent(AnalyticsWords::FarmCategory, AnalyticsWords::BuildingType, Engine::ToText(state.Type),
            AnalyticsWords::UpgradeAction, 0,
            FarmInfo{
                .type = Engine::ToText(state.Type), .context = AnalyticsWords::UpgradeAction, .level = state.Level});
    if (state.Level == MaxLevel())
        triggers->NotifyEventHappened(Triggers::TriggerEvents::building_upgraded_for_max_level);
}

void FarmBuilding::NotifySkinChanged() {
    OnSkinChanged(state.Skin, Callback<>{this, [this] { OnBuildingUpgraded(data.Area); }});
}

Info::ClearableBuildingState* FarmBuilding::Clearable() {
    auto found = state.components.find(clearableInfo);
    return found == state.components.end() ? nullptr : &found->second;
}

}
