#pragma once
#include "engine/base/Json.h"
#include "framework/core/Names.h"

namespace Bramblewick {

namespace GameEvent {  // the names on the wire
inline constexpr const char *IAPEvent = "IAP", *LaunchedEvent = "launched", *ResumedEvent = "resumed",
                            *PausedEvent = "paused", *StartLevelEvent = "start_level",
                            *CompleteLevelEvent = "complete_level", *ApplyBoosterEvent = "apply_booster";
}

namespace Common {  // what some of them carry
struct IAPEventInfo {
    std::string productId;
    REFLECT(productId)
};
struct StartLevelEventInfo {
    std::int32_t level = 0;
    REFLECT(level)
};
struct CompleteLevelEventInfo : StartLevelEventInfo {
    bool result = false;  // won
    REFLECT_WITH(StartLevelEventInfo, result)
};
struct ApplyBoosterEventInfo {
    std::string booster;
    REFLECT(booster)
};
}

// Facts of the game for its server: they are collected, and sent when the game is paused; what is left goes at the next
// start.
class EventReporter {
public:
    void LogEvent(const std::string& gameEvent) { Log(gameEvent, {}); }
    template <class T> void LogEvent(const std::string& gameEvent, const T& data) {
        auto text = ToJson(data);
        text.pop_back();
        Log(gameEvent, {text + (text.size() > 1 ? "," : "") + "\"$type\":\"" + typeId<T>.FullName() + "\"}"});
    }
    virtual void SendEvents() = 0;

protected:
    virtual void Log(const std::string& gameEvent, JsonText data) = 0;
    ~EventReporter() = default;
};

}
