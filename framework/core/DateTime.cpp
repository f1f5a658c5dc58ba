#include "framework/core/DateTime.h"
#include <algorithm>
#include <charconv>
#include <cstdio>
#include <stdexcept>

namespace Lodestar {

using Days = std::chrono::duration<std::int64_t, std::ratio<86400>>;
static constexpr TimeSpan yearOneTo1970 = Days(719162), latest = Days(3652059) - TimeSpan(1);  // of the year 9999

DateTime DateTime::Now() {
    return {yearOneTo1970 + std::chrono::duration_cast<TimeSpan>(std::chrono::system_clock::now().time_since_epoch()),
        true};
}
DateTime DateTime::FromUnix(std::int64_t seconds) {
    auto limit = std::chrono::duration_cast<std::chrono::seconds>(latest).count();
    return DateTime{yearOneTo1970} + std::chrono::seconds(std::clamp(seconds, -limit, limit));
}
DateTime DateTime::operator+(TimeSpan span) const {
    return {std::clamp(ticks + std::clamp(span, -latest, latest), TimeSpan{}, latest), fromDevice};
}
DateTime DateTime::operator-(TimeSpan span) const { return *this + -std::max(span, -TimeSpan::max()); }
std::int64_t DateTime::Unix() const {
    return std::chrono::duration_cast<std::chrono::seconds>(ticks - yearOneTo1970).count();
}
std::int64_t DateTime::Day() const { return std::chrono::floor<Days>(ticks).count(); }

std::string DateTime::ToText() const {
    auto day = std::chrono::floor<Days>(ticks);
    std::chrono::year_month_day date{
        std::chrono::sys_days(std::chrono::days((day - yearOneTo1970).count() / 864'000'000'000))};
    auto rest = (ticks - day).count();
    char text[64];
    std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d.%07d%s", int(date.year()), unsigned(date.month()),
        unsigned(date.day()), int(rest / 36'000'000'000), int(rest / 600'000'000 % 60), int(rest / 10'000'000 % 60),
        int(rest % 10'000'000), fromDevice ? "Z" : "");
    return text;
}

namespace {
// Reads numbers and marks from left to right; whatever doesn't fit fails.
struct Scanner {
    std::string_view left, all;
    explicit Scanner(std::string_view text) : left(text), all(text) {}
    [[noreturn]] void Fail() const { throw std::runtime_error("not a time: " + std::string(all.substr(0, 40))); }
    bool Skip(char c) {
        if (left.empty() || left[0] != c)
            return false;
        left.remove_prefix(1);
        return true;
    }
    void Expect(char c) {
        if (!Skip(c))
            Fail();
    }
    std::int64_t Number(std::int64_t limit) {
        std::int64_t value = -1;
        auto [end, error] = std::from_chars(left.data(), left.data() + left.size(), value);
        if (error != std::errc() || value < 0 || value > limit || left[0] == '-')
            Fail();
        left.remove_prefix(std::size_t(end - left.data()));
        return value;
    }
    std::int64_t NumberUpTo(std::int64_t limit) {  // a larger one counts as the limit
        auto digits = left.substr(0, left.find_first_not_of("0123456789"));
        std::int64_t value = limit;
        auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
        if (error == std::errc::invalid_argument)
            Fail();
        left.remove_prefix(digits.size());
        return error == std::errc() ? std::min(value, limit) : limit;
    }
    TimeSpan Fraction() {  // one to seven digits after the point
        std::int64_t value = 0, digits = 0;
        for (; !left.empty() && left[0] >= '0' && left[0] <= '9'; left.remove_prefix(1), ++digits)
            if (digits < 7)
                value = value * 10 + (left[0] - '0');
        if (digits == 0)
            Fail();
        for (; digits < 7; ++digits)
            value *= 10;
        return TimeSpan(value);
    }
    TimeSpan Clock(std::int64_t hours) {  // ":mm:ss[.fffffff]"
        Expect(':');
        auto minutes = Number(59);
        Expect(':');
        auto seconds = Number(59);
        TimeSpan span = std::chrono::hours(hours) + std::chrono::minutes(minutes) + std::chrono::seconds(seconds);
        return Skip('.') ? span + Fraction() : span;
    }
};
}

DateTime DateTime::Parse(std::string_view text) {
    Scanner scan(text);
    auto year = scan.NumberUpTo(10000);
    scan.Expect('-');
    auto month = scan.Number(12);
    scan.Expect('-');
    auto day = scan.Number(31);
    std::chrono::year_month_day date{
        std::chrono::year(int(year)), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
    if (!date.ok())
        scan.Fail();
    DateTime result{yearOneTo1970 + Days(std::chrono::sys_days(date).time_since_epoch().count())};
    scan.Expect('T');
    result = result + scan.Clock(scan.Number(23));
    result.fromDevice = scan.Skip('Z');
    if (!scan.left.empty())
        scan.Fail();
    return result;
}

std::string ToText(TimeSpan span) {
    auto count = span.count();
    std::uint64_t left = count < 0 ? 0 - std::uint64_t(count) : std::uint64_t(count);
    auto fraction = int(left % 10'000'000);
    left /= 10'000'000;
    char text[64];
    int size = 0;
    auto add = [&](const char* format, auto... values) {
        size += std::snprintf(text + size, sizeof text - std::size_t(size), format, values...);
    };
    if (count < 0)
        text[size++] = '-';
    if (left >= 86400)
        add("%d.", int(left / 86400));
    add("%02d:%02d:%02d", int(left / 3600 % 24), int(left / 60 % 60), int(left % 60));
    if (fraction)
        add(".%07d", fraction);
    return text;
}

TimeSpan ParseTimeSpan(std::string_view text) {
    Scanner scan(text);
    bool negative = scan.Skip('-');
    auto first = scan.NumberUpTo(10'675'198);  // days or hours; of days the last that can be counted
    TimeSpan span{};
    if (scan.Skip('.')) {
        span = Days(first) + scan.Clock(scan.Number(23));
    } else if (first > 23)
        scan.Fail();
    else
        span = scan.Clock(first);
    if (!scan.left.empty())
        scan.Fail();
    return negative ? -span : span;
}

}

namespace Engine {

void Reflection<Lodestar::TimeSpan>::Describe(Type& t) {
    t.kind = Type::Kind::Custom;
    t.toText = [](const void* value, std::string& out) {
        out = Lodestar::ToText(*static_cast<const Lodestar::TimeSpan*>(value));
    };
    t.fromText = [](void* value, std::string_view text) {
        *static_cast<Lodestar::TimeSpan*>(value) = Lodestar::ParseTimeSpan(text);
    };
}
void Reflection<Lodestar::DateTime>::Describe(Type& t) {
    t.kind = Type::Kind::Custom;
    t.toText = [](const void* value, std::string& out) {
        out = static_cast<const Lodestar::DateTime*>(value)->ToText();
    };
    t.fromText = [](void* value, std::string_view text) {
        *static_cast<Lodestar::DateTime*>(value) = Lodestar::DateTime::Parse(text);
    };
}

}
