#include "farm/world/HeartsController.h"
#include <charconv>

namespace Bramblewick::Farm {

static std::optional<int> MinuteOfDay(std::string_view text) {
    int hour = 0, minute = 0;
    auto* end = text.data() + text.size();
    auto [colon, error] = std::from_chars(text.data(), end, hour);
    if (error != std::errc() || colon == end || *colon != ':')
        return {};
    if (std::from_chars(colon + 1, end, minute).ec != std::errc() || hour < 0 || hour > 23 || minute < 0 || minute > 59)
        return {};
    return hour * 60 + minute;
}

std::vector<int> HeartsSpawnTimetable::Get() const {
    std::vector<int> times;
    for (auto& entry : timetable)
        if (auto minute = MinuteOfDay(entry))
            times.push_back(*minute);
    return times;
}

int HeartsController::GetGeneratedHearts() {
    const auto now = time->ServerNow();
    if (now.Day() != Data()->lastSavedTime.Day()) {
        Data()->timeList.clear();
        Data()->lastSavedTime = now;
        Save();
    }
    if (!Available())
        return 0;
    const auto minuteNow = int(now.Unix() / 60 % (24 * 60));
    bool isAny = false;
    for (auto& entry : settings->timetable) {
        auto minute = MinuteOfDay(entry);
        auto& counted = Data()->timeList;
        if (!minute || *minute >= minuteNow || std::ranges::find(counted, entry) != counted.end())
            continue;
        counted.push_back(entry);
        Data()->lastSavedTime = now;
        isAny = true;
    }
    Save();
    return isAny ? settings->heartsCount : 0;
}

}
