#pragma once
#include "framework/core/DateTime.h"
#include "framework/link/MiniEvents.h"
#include <filesystem>

namespace Server {

// One line of miniEvents.json: an event of some days, which may come again.
//     {"id":1, "name":"Adventure", "skin":"SnowAdventure", "start":"2023-12-31T08:00:00", "days":6, "every":7}
// When its line is changed while it runs, its players go on if the new one runs today, too, in the turn of the same
// number. Else they begin anew. Two runs with one name share what a player has reached: the one that began later waits
// until the other has ended.
struct PlannedEvent {
    std::uint64_t id = 0;  // below 1000, and no other event's
    std::string name, skin;
    Lodestar::DateTime start;          // UTC
    std::int32_t days = 1, every = 0;  // every: days from start to start; 0: only once
    REFLECT(id, name, skin, start, days, every)
};

struct Schedule {
    std::vector<Lodestar::MiniEvent> current;
    std::optional<Lodestar::MiniEvent> next;  // the one that starts next
};

class MiniEvents {
public:
    explicit MiniEvents(std::string file) : file(std::move(file)) {}
    // Seconds since 1970; reads the file again when it has changed. Nothing when it never could be read: that isn't the
    // same as no events.
    std::optional<Schedule> At(std::int64_t now);

private:
    std::string file;
    std::filesystem::file_time_type read{};
    std::optional<std::vector<PlannedEvent>> events;
};

}
