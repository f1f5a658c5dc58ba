#include "services/ActivityController.h"

namespace Bramblewick {

void ActivityController::OnInjected() {
    DataController::OnInjected();  // it loads first, and saves first
    storage->IgnoreChangesOf(componentName());
    core->onStart.Add(this, [this] { OnSessionStart(); });
    core->onStop.Add(this, [this] { OnSessionEnd(); });
}

Activity ActivityController::MyActivity() const {
    static constexpr std::pair<Activity, int> hoursThresholds[] = {
        {Activity::Active, 24}, {Activity::LowActive, 72}, {Activity::Inactive, 168}};
    std::vector<std::int64_t> starts;
    if (Data())
        for (auto& session : Data()->sessions)
            starts.push_back(session.startTimestamp);
    if (starts.size() < 2)
        return Activity::Unknown;
    std::sort(starts.begin(), starts.end());
    auto gap = starts.back() - starts[starts.size() - 2];
    for (auto [activity, hours] : hoursThresholds)
        if (gap < hours * 3600)
            return activity;
    return Activity::Returned;
}

void ActivityController::OnSessionStart() {
    auto before = MyActivity();
    auto& sessions = Data()->sessions;
    if (sessions.size() > 10)  // two are compared; the save is written and sent whole
        sessions.erase(sessions.begin(), sessions.end() - 10);
    currentSessionId = sessions.size();
    currentSession.startTimestamp = time->Timestamp();
    sessions.push_back(currentSession);
    Save();  // quitting saves nothing, so this is the session's only sure trace
    if (auto now = MyActivity(); now != before)
        OnActivityChanged(before, now);
}

void ActivityController::OnSessionEnd() {
    currentSession.endTimestamp = time->Timestamp();
    if (Data() && currentSessionId < Data()->sessions.size())
        Data()->sessions[currentSessionId] = currentSession;
}

}
