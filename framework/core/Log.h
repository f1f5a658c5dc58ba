#pragma once
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"
#include <initializer_list>
#include <stdexcept>

namespace Lodestar {

// A value for a message: anything that REFLECT, ENUM or the engine's base describes, and texts.
class LogValue {
public:
    template <class T> LogValue(const T& value) : type(&Engine::TypeOf<T>), at(&value) {
        static_assert(!std::is_pointer_v<T>, "name the object by a text or a number of its own");
    }
    LogValue(std::string_view value) : text(value) {}
    LogValue(const char* value) : text(value ? std::string_view(value) : std::string_view()), isNull(!value) {}
    LogValue(const std::string& value) : text(value) {}
    LogValue(std::nullptr_t) : isNull(true) {}
    void AppendTo(std::string& out) const;  // as compact JSON
private:
    Engine::TypeGetter type = nullptr;
    const void* at = nullptr;
    std::string_view text;
    bool isNull = false;
};

// The one log of the game: Log::Info("Bought {0} for {1} coins", animal, price). Values are written as compact JSON, so
// a text stands in double quotes. A text without values is written as it stands, braces and all.
// It writes into the journal of the world that runs on this thread.
class Log {
public:
    enum class LogLevels { Error, Warning, Info };

    static void Init(bool enabled, int truncateLength);  // messages are cut at so many characters
    static LogLevels LogLevel();
    static void SetLogLevel(LogLevels level);
    static bool LogsEnabled();

    template <class... A> static void Info(std::string_view format, const A&... values) {
        Write(LogLevels::Info, format, {LogValue(values)...});
    }
    template <class... A> static void Warning(std::string_view format, const A&... values) {
        Write(LogLevels::Warning, format, {LogValue(values)...});
    }
    template <class... A> static void Error(std::string_view format, const A&... values) {
        Write(LogLevels::Error, format, {LogValue(values)...});
    }
    template <class... A> static std::string Format(std::string_view format, const A&... values) {
        return FormatValues(format, {LogValue(values)...});
    }

    static std::string FormatValues(
        std::string_view format, std::initializer_list<LogValue> values);  // throws FormatError
private:
    static void Write(LogLevels level, std::string_view format, std::initializer_list<LogValue> values);
};

struct FormatError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

}

namespace Bramblewick {
using Lodestar::Log;
}
