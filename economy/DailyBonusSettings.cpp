#include "economy/DailyBonusSettings.h"

namespace Bramblewick::Farm::DailyBonus {

const std::vector<RewardItem>& DailyBonusSettings::GetCalendarRewards(int calendar) const {
    static const std::vector<RewardItem> none;
    return calendar >= 0 && calendar < int(calendarRewards.size()) ? calendarRewards[std::size_t(calendar)].items
                                                                   : none;
}

std::vector<int> DailyBonusSettings::GetAvailableSet(int level) const {
    std::vector<int> open;
    for (int i = 0; i < int(calendarRewards.size()); ++i)
        if (calendarRewards[std::size_t(i)].unlockLevel <= level)
            open.push_back(i);
    return open;
}

}
