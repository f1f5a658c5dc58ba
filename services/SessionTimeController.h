#pragma once
#include "framework/core/Core.h"
#include "framework/core/Offered.h"
#include "framework/link/Time.h"
#include "services/Analytics.h"
#include "services/EventReporter.h"

namespace Bramblewick {

// What other rooms offer this one, each as a further type of its singleton; until one does, its part is left out.
struct SessionTriggers {                              // the trigger system
    virtual std::string LastSessionTime() const = 0;  // its text "last_session_time"; empty: none
    virtual void SetLastSessionTime(const std::string& text) = 0;
    virtual void PlayerReturnedSameDay() = 0;  // player_returned_same_day, _next_day, _three_day
    virtual void PlayerReturnedNextDay() = 0;
    virtual void PlayerReturnedThreeDay() = 0;
};

// Reports when the game is started, paused and resumed, and greets who comes back to the farm after a while.
class SessionTimeController : public Object {
public:
    void OnInjected() override {
        core->onStart.Add(this, [this] { Init(); });
    }

private:
    void Init();
    void SaveLastSessionTime();
    void CheckTimeSinceLastSession();
    void LogPlacement(const char* placement) const;
    Dependency<EventReporter> eventReporter{this};
    Dependency<Core> core{this};
    Dependency<Time> time{this};
    Offered<SessionTriggers> triggers{this};
    Offered<PlacementIntegrator> placements{this};
};

}
