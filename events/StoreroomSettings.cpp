#include "events/StoreroomSettings.h"
#include "framework/core/Log.h"

namespace Bramblewick::Events {

using Match3::BoosterType;

static bool IsPassiveStoreroomBooster(BoosterType type) {
    return type == BoosterType::PassiveSingleLineBomb || type == BoosterType::PassiveSingleAOEBomb ||
        type == BoosterType::PassiveSingleColorBomb;
}

void StoreroomSettings::OnInjected() {
    std::ranges::stable_sort(rewardStages, {}, &Stage::streak);
    if (rewardStages.empty())
        return Log::Error("StoreroomSettings: No values");
    if (std::ranges::adjacent_find(rewardStages, {}, &Stage::streak) != rewardStages.end())
        return Log::Error("StoreroomSettings: Duplicating streak value");
    for (auto& stage : rewardStages)
        if (!stage.streak)
            Log::Error("StoreroomSettings: Zero streak value");
        else if (!IsPassiveStoreroomBooster(stage.boosterType))
            Log::Error("StoreroomSettings: Booster is not passive single for streak {0}", stage.streak);
}

std::vector<BoosterType> StoreroomSettings::GetRewardBoosterTypes(std::uint32_t streak) const {
    std::vector<BoosterType> types;
    for (auto& stage : rewardStages)
        if (stage.streak <= streak && std::ranges::find(types, stage.boosterType) == types.end())
            types.push_back(stage.boosterType);
    return types;
}

}
