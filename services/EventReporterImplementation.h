#pragma once
#include "framework/core/Core.h"
#include "framework/link/IRpcClient.h"
#include "framework/link/Time.h"
#include "services/EventReporter.h"

namespace Bramblewick {

struct GameEventInfo {
    std::string gameEvent;
    JsonText eventData;
    std::int64_t created = 0;  // seconds since 1970
    REFLECT(gameEvent, eventData, created)
};
struct SendEventsArguments {
    std::vector<GameEventInfo> events;
    REFLECT(events)
};

class EventReporterImplementation : public Object, public EventReporter {
public:
    void OnInjected() override {
        core->onApplicationFocus.Add(this, [this] { gameEvents.events.clear(); });
    }
    void SendEvents() override { rpc->Send("eventreporter", "send", gameEvents); }

private:
    void Log(const std::string& gameEvent, JsonText data) override {
        gameEvents.events.push_back({gameEvent, std::move(data), time->Timestamp()});
    }
    Dependency<IRpcClient> rpc{this};
    Dependency<Time> time{this};
    Dependency<Core> core{this};
    SendEventsArguments gameEvents;
};

}
