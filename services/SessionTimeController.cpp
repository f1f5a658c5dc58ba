#include "services/SessionTimeController.h"
#include "engine/scene/SceneManager.h"

namespace Bramblewick {

void SessionTimeController::LogPlacement(const char* placement) const {
    if (placements)
        placements->LogPlacement(placement);
}

void SessionTimeController::Init() {
    LogPlacement(Placements::GameMenuLoaded);
    eventReporter->LogEvent(GameEvent::LaunchedEvent);
    core->onApplicationFocus.Add(this, [this] { CheckTimeSinceLastSession(); });
    core->onApplicationPause.Add(this, [this] { SaveLastSessionTime(); });
}

void SessionTimeController::SaveLastSessionTime() {
    eventReporter->LogEvent(GameEvent::PausedEvent);
    eventReporter->SendEvents();
    if (world().scheduler.RealNow() <= 5)
        return;  // that was no session
    if (triggers)
        triggers->SetLastSessionTime(time->ClientNow().ToText());
}

void SessionTimeController::CheckTimeSinceLastSession() {
    LogPlacement(Placements::GameResumed);
    eventReporter->LogEvent(GameEvent::ResumedEvent);
    if (!triggers || world().scenes.ActiveScene() != "Farm")
        return;
    auto now = time->ClientNow(), last = now;
    try {
        last = DateTime::Parse(triggers->LastSessionTime());
    } catch (const std::runtime_error&) {
    }
    auto days = now.Day() - last.Day();
    if (now - last > std::chrono::minutes(3) && days == 0)
        triggers->PlayerReturnedSameDay();
    else if (days == 1)
        triggers->PlayerReturnedNextDay();
    else if (days >= 3)
        triggers->PlayerReturnedThreeDay();
}

}
