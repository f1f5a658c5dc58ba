#pragma once
#include "engine/base/Event.h"
#include "events/GameEvent.h"
#include "services/AnalyticsInfo.h"

namespace Lodestar {
class TimerData;
}

namespace Bramblewick::Events {

using EventNames = std::vector<EventName>;  // empty: any

// Which live events run, and the way into them.
//     Dependency<Events::EventsController> events{this};
//     if (events->IsEventModeAvailable({EventName::Storeroom})) ...
class EventsController {
public:
    Engine::Event<> OnEventsUpdated;  // the schedule or the connection

    virtual void ShowEventEnterWindow(EventName name) = 0;  // or what is in the way
    virtual bool IsEventModeAvailable(const EventNames& names = {}) const = 0;
    virtual bool IsAirshipInteractable() const = 0;
    virtual std::shared_ptr<const Lodestar::TimerData> GetCurrentEventTimer(EventName name) const = 0;  // until its end
    virtual std::shared_ptr<const Lodestar::TimerData> GetNextEventTimer() const = 0;  // until the next one starts
    virtual std::optional<std::string> GetCurrentEventSkin(EventName name) const = 0;
    virtual std::optional<std::string> GetCurrentEventName(EventName name) const = 0;
    virtual bool HasActiveEvents(const EventNames& names = {}) const = 0;  // also such that can't be entered yet
    virtual void TryToExit() = 0;                                          // home
    virtual Counts<AnalyticsEventInfo> GetActiveEventsInfo() const = 0;

protected:
    ~EventsController() = default;
};

}
