#include "framework/core/Log.h"
#include "engine/scene/World.h"
#include <charconv>
#include <cstdio>

namespace Lodestar {

namespace {
struct LogSettings : Engine::Service {
    Log::LogLevels level = Log::LogLevels::Info;
    bool enabled = true;
    int truncateLength = 1000;
};
LogSettings& Settings() {
    auto world = Engine::WorldScope::Current();
    if (!world) {
        static thread_local LogSettings none;  // no world yet: all of it, to standard error
        return none;
    }
    auto found = world->FindService<LogSettings>();
    return found ? *found : world->AddService(std::make_unique<LogSettings>());
}
}

void LogValue::AppendTo(std::string& out) const {
    if (isNull) {
        out += "null";
        return;
    }
    if (!type) {
        out += Engine::ToJson(std::string(text));
        return;
    }
    auto world = Engine::WorldScope::Current();
    out += Engine::WriteJson(type(), at, {world ? &world->records : nullptr, false, {}});
}

std::string Log::FormatValues(std::string_view format, std::initializer_list<LogValue> values) {
    std::string out;
    if (values.size() == 0)
        out = format;
    else
        for (std::size_t i = 0; i < format.size(); ++i) {
            char c = format[i];
            if (c != '{' && c != '}') {
                out += c;
                continue;
            }
            if (i + 1 < format.size() && format[i + 1] == c) {
                out += c;
                ++i;
                continue;
            }
            std::size_t index = values.size();
            auto digits = format.data() + i + 1, end = format.data() + format.size();
            auto result = std::from_chars(digits, end, index);
            if (c == '}' || result.ec != std::errc() || result.ptr == end || *result.ptr != '}' ||
                index >= values.size())
                throw FormatError(
                    "Not a format for " + std::to_string(values.size()) + " values: " + std::string(format));
            (values.begin() + index)->AppendTo(out);
            i = std::size_t(result.ptr - format.data());
        }
    int left = Settings().truncateLength;
    for (std::size_t i = 0; i < out.size(); ++i)
        if ((out[i] & 0xc0) != 0x80 && --left < 0) {
            out.resize(i);
            break;
        }  // counts characters, not bytes
    return out;
}

void Log::Write(LogLevels level, std::string_view format, std::initializer_list<LogValue> values) {
    auto& settings = Settings();
    if (!settings.enabled || level > settings.level)
        return;
    auto text = FormatValues(format, values);
    static constexpr Engine::Severity severities[] = {
        Engine::Severity::Error, Engine::Severity::Warning, Engine::Severity::Info};
    if (auto world = Engine::WorldScope::Current())
        world->journal.Write(severities[int(level)], text);
    else
        std::fprintf(stderr, "%s\n", text.c_str());
}

void Log::Init(bool enabled, int truncateLength) {
    Settings().enabled = enabled;
    Settings().truncateLength = truncateLength;
}
Log::LogLevels Log::LogLevel() { return Settings().level; }
void Log::SetLogLevel(LogLevels level) { Settings().level = level; }
bool Log::LogsEnabled() { return Settings().enabled; }

}
