#pragma once
#include "engine/assets/Sprite.h"
#include "framework/core/BaseSettingsAsset.h"
#include "services/Rewards.h"

namespace Bramblewick::Farm::DailyBonus {

// The daily calendars: GameDesign/DailyBonusSettings.json.
class DailyBonusSettings : public BaseSettingsAsset {
public:
    static constexpr int daysInARow = 7;  // as the calendar's window shows
    static constexpr int firstOf1_0 = 5;  // calendar 0 of version 1.0, for rows begun there: no new one draws it
    struct CalendarElement {
        std::int32_t unlockLevel = 1;   // of the saga
        std::vector<RewardItem> items;  // one for each of the days in a row
        REFLECT(unlockLevel, items)
    };
    std::int32_t cooldownHours = 24;  // until the player is reminded of the next one
    std::int32_t calendarUnlockLvl = 1;
    std::vector<CalendarElement> calendarRewards;
    REFLECT(cooldownHours, calendarUnlockLvl, calendarRewards)

    const std::vector<RewardItem>& GetCalendarRewards(int calendar) const;  // empty: there is no such calendar
    std::vector<int> GetAvailableSet(int level) const;                      // the calendars open at this level
    void OnInjected() override;  // a calendar with a gift too many or too few is an error in the log
};

// Their pictures: CalendarGraphicsSettings.json.
class CalendarGraphicsSettings : public BaseSettingsAsset {
public:
    struct PocketImages {
        Engine::SpriteRef closed, opened;
        REFLECT(closed, opened)
    };
    std::vector<PocketImages> items;          // by day
    std::vector<Engine::SpriteRef> pictures;  // by calendar
    REFLECT(items, pictures)
};

}
