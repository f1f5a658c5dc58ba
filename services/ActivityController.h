#pragma once
#include "framework/link/Time.h"
#include "framework/persistence/DataController.h"

namespace Bramblewick {

enum class Activity : std::int32_t { Unknown, Returned, Inactive, LowActive, Active };
ENUM(Activity, Unknown, Returned, Inactive, LowActive, Active)

struct Session {
    std::int64_t startTimestamp = 0, endTimestamp = 0;  // seconds since 1970; no end: 0
    REFLECT(startTimestamp, endTimestamp)
};
struct ActivityControllerState {
    std::vector<Session> sessions;
    REFLECT(sessions)
};

// How often the player comes: by the time between the last two starts of the game.
class ActivityController : public DataController<ActivityControllerState> {
public:
    Event<Activity, Activity> OnActivityChanged;  // from, to
    Activity MyActivity() const;
    const char* componentName() const override { return "activitycontroller"; }
    void OnInjected() override;

private:
    void Init() override {}
    void OnSessionStart();
    void OnSessionEnd();
    Dependency<Time> time{this};
    Session currentSession;
    std::size_t currentSessionId = 0;
};

}
