#include "economy/DailyBonusSettings.h"
#include "framework/core/Log.h"

namespace Bramblewick::Farm::DailyBonus {

void DailyBonusSettings::OnInjected() {
    for (std::size_t i = 0; i < calendarRewards.size(); ++i)
        if (auto gifts = calendarRewards[i].items.size(); gifts != daysInARow)
            Log::Error(
                "GameDesign/DailyBonusSettings: calendarRewards[{0}] has {1} items for {2} days", i, gifts, daysInARow);
}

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
