#include "match3/flow/RewardSettings.h"

namespace Bramblewick::Wishes::Rewards {

RewardSettings::Element RewardSettings::GetRewardForOrder(int level) const {
    auto row = std::ranges::find(sequence, level, &Element::levelNumber);
    if (row != sequence.end())
        return *row;
    return {level, defaultRewardCount, defaultCoinsCount, defaultHardLevelCoinsCount};
}

bool RewardSettings::ShouldShowRewardWindow(int level) const {
    return std::ranges::find(noRewardWindowLevels, level) == noRewardWindowLevels.end();
}

}
