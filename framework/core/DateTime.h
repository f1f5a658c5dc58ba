#pragma once
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"
#include <chrono>

namespace Lodestar {

// std::chrono's own, counted in 100 ns: std::chrono::hours(3) is one. Stored as "[-][d.]hh:mm:ss[.fffffff]".
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
inline double TotalSeconds(TimeSpan span) { return std::chrono::duration<double>(span).count(); }

// A moment in UTC, counted from the first day of the year 1: DateTime{} stands for "not known". Stored as
// "2024-05-01T12:30:00.0000000", with a "Z" when it came from the device's clock.
struct DateTime {
    TimeSpan ticks{};
    bool fromDevice = false;  // part of the stored text, not of the moment
    static DateTime Now();    // by the device's clock
    static DateTime FromUnix(std::int64_t seconds);
    static DateTime Parse(std::string_view text);  // throws std::runtime_error
    std::int64_t Unix() const;                     // whole seconds since 1970, cut toward zero
    std::int64_t Day() const;                      // whole days: tomorrow's is one more, also at New Year
    std::string ToText() const;
    DateTime operator+(TimeSpan span) const;  // never out of the years 1 to 9999: the text has no others
    DateTime operator-(TimeSpan span) const;
    TimeSpan operator-(const DateTime& o) const { return ticks - o.ticks; }
    auto operator<=>(const DateTime& o) const { return ticks <=> o.ticks; }
    bool operator==(const DateTime& o) const { return ticks == o.ticks; }
};

std::string ToText(TimeSpan span);
// Throws std::runtime_error. Too many days, like too late a year above, are the last that can be counted.
TimeSpan ParseTimeSpan(std::string_view text);

}

namespace Bramblewick {
using Lodestar::DateTime;
using Lodestar::TimeSpan;
using Lodestar::TotalSeconds;
}

template <> struct Engine::Reflection<Lodestar::TimeSpan> {
    static void Describe(Type& t);
};
template <> struct Engine::Reflection<Lodestar::DateTime> {
    static void Describe(Type& t);
};
