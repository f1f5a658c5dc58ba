#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/BoosterType.h"

namespace Bramblewick::Events {

// Which boosters a row of wins brings: GameDesign/StoreroomSettings.json.
class StoreroomSettings : public BaseSettingsAsset {
public:
    struct Stage {
        std::uint32_t streak = 0;           // wins in a row; box i of the window opens at i wins
        Match3::BoosterType boosterType{};  // one of the three single passive ones
        REFLECT(streak, boosterType)
    };
    std::vector<Stage> rewardStages;
    REFLECT(rewardStages)

    void OnInjected() override;  // sorts them; what is wrong with them is an error in the log
    std::uint32_t MaxStreak() const { return rewardStages.empty() ? 0 : rewardStages.back().streak; }
    std::vector<Match3::BoosterType> GetRewardBoosterTypes(std::uint32_t streak) const;  // each once
};

}
