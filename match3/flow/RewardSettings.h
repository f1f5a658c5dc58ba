#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/BoosterType.h"

namespace Bramblewick::Wishes::Rewards {

// What each level pays: Wishes/RewardSettings.json. Levels without a row get the default.
class RewardSettings : public BaseSettingsAsset {
public:
    struct Element {
        std::int32_t levelNumber = 0;                          // from 1
        std::int32_t rewardCount = 0;                          // stars
        std::int32_t coinsCount = 0, hardLevelCoinsCount = 0;  // diamonds
        Match3::BoosterType boosterType = Match3::BoosterType::None;
        std::int32_t boosterCount = 0;
        REFLECT(levelNumber, rewardCount, coinsCount, hardLevelCoinsCount, boosterType, boosterCount)
    };
    std::vector<Element> sequence;
    std::int32_t defaultRewardCount = 1, defaultCoinsCount = 50, defaultHardLevelCoinsCount = 100;
    std::vector<std::int32_t> noRewardWindowLevels;  // straight home after these
    REFLECT(sequence, defaultRewardCount, defaultCoinsCount, defaultHardLevelCoinsCount, noRewardWindowLevels)

    Element GetRewardForOrder(int level) const;
    bool ShouldShowRewardWindow(int level) const;
};

}
