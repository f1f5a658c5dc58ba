#pragma once
#include "events/EventsController.h"
#include "events/EventsSettings.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "framework/link/MiniEvents.h"
#include "framework/link/TimerManager.h"
#include "framework/persistence/DataController.h"
#include "services/Notifications.h"
#include "ui/WindowOptions.h"

namespace Bramblewick {
struct ConnectionState;
struct SagaInfo;
class NetworkConnection;
class UiManager;
namespace Farm {
class FarmViewEventQueue;
class MyFarmLoader;
namespace Settings {
class FarmSettings;
}
}
namespace Features {
class FeatureManager;
}
}

namespace Bramblewick::Events {

struct EventsControllerState {
    std::map<std::uint64_t, EventName> SavedEvents;     // that run, or wait to be reset, by the server's id
    std::map<std::uint64_t, bool> NeedIntroduceEvents;  // true: the player hasn't been in it yet
    REFLECT(SavedEvents, NeedIntroduceEvents)
};

// Follows the server's schedule: introduces new events, warns before their end, and cleans up after those that ended,
// also while the game was closed.
class EventsControllerImplementation : public DataController<EventsControllerState>,
                                       public EventsController,
                                       public NotificationInfoService {
public:
    const char* componentName() const override { return "eventscontroller"; }
    void OnInjected() override;

    void ShowEventEnterWindow(EventName name) override;
    bool IsEventModeAvailable(const EventNames& names) const override;
    bool IsAirshipInteractable() const override;
    std::shared_ptr<const TimerData> GetCurrentEventTimer(EventName name) const override;
    std::shared_ptr<const TimerData> GetNextEventTimer() const override;
    std::optional<std::string> GetCurrentEventSkin(EventName name) const override;
    std::optional<std::string> GetCurrentEventName(EventName name) const override;
    bool HasActiveEvents(const EventNames& names) const override;
    void TryToExit() override;
    Counts<AnalyticsEventInfo> GetActiveEventsInfo() const override;

    void EnterEvent(std::uint64_t id, Callback<> onFinished);  // onFinished also when it has gone meanwhile
    bool IsSagaLevelReached() const;
    bool IsOnline() const;

    std::vector<NotificationInfo> GetNotificationsInfo() override;
    void HandleNotification(const std::string&) override {}

protected:
    void Init() override;

private:
    struct ScheduledEvent {
        std::uint64_t id = 0;
        EventName name{};
        std::string skin;
        bool isActive = false;  // or the next one
        std::uint64_t startDate = 0, endDate = 0;
        std::shared_ptr<TimerData> timer;
    };
    void OnSceneLoaded(const std::string& scene);

    // ---- the schedule ----
    void OnServerEventsUpdated();
    void ForgetEvents();
    std::optional<ScheduledEvent> Plan(const Lodestar::MiniEvent& event, bool isActive);
    void ResetOutdatedEvents(const std::map<std::uint64_t, EventName>& running);
    void SaveActualEvents(std::map<std::uint64_t, EventName> running);
    void LoadContent();

    // ---- one event ----
    GameEvent* Rules(EventName name) const;      // nullptr: there are none
    GameEvent* OpenEvent(EventName name) const;  // nullptr as well while its content isn't there
    const ScheduledEvent* Find(std::uint64_t id) const;
    const ScheduledEvent* Current(EventName name) const;  // that can be entered

    // ---- what the player is told ----
    void QueueIntroductions();
    void QueueIntroduction(const ScheduledEvent& event);
    void WarnBeforeEnd(const ScheduledEvent& event);
    void CheckAlmostEnd(const ScheduledEvent& event);
    std::string DueWarning(const ScheduledEvent& event, double early = 0) const;
    bool IsWon(EventName name) const;
    bool IsPlayerIn(EventName name) const;
    void ShowMessage(EventName name, const std::string& postfix, TargetDialog target, Callback<> onClose);
    void Warn(const ScheduledEvent& event, const std::string& postfix);
    void LeadHome();
    Engine::Routine TellOfEnd(EventName name);

    std::vector<ScheduledEvent> events;  // those that run, then the next one
    std::vector<std::shared_ptr<TimerData>> inGameNotificationTimers;
    std::set<std::pair<std::uint64_t, std::string>> warnings;  // that the player has read, each once a run of the game
    std::optional<EventName> over;                             // has ended while the player was in it
    Engine::RoutineHandle leading;
    bool isIntroduced = false;  // an event, since the player has come home
    bool isLoadingContent = false;
    bool isGoingOut = false;   // into an event or a level
    bool isUpdateDue = false;  // the schedule has changed at a time when nothing could be done

    Dependency<EventsNotificationsSettings> settings{this};
    Dependency<Lodestar::MiniEventsInfo> miniEvents{this};
    Dependency<Lodestar::Time> time{this};
    Dependency<TimerManager> timers{this};
    Dependency<Farm::MyFarmLoader> farm{this, "MyFarm"};
    Dependency<Farm::Settings::FarmSettings> farmSettings{this};
    Dependency<Features::FeatureManager> features{this};
    Dependency<PlayerState> player{this};
    Dependency<SagaInfo> saga{this};
    Dependency<UiManager> uiManager{this};
    Dependency<ConnectionState> connection{this};
    Dependency<NetworkConnection> network{this};
    Dependency<RegisterNotificationService> notifications{this};
    Dependency<AnalyticsSources> sources{this};
    Dependency<SceneLoader> sceneLoader{this};
    Reference<Farm::FarmViewEventQueue> queue{this};
};

}
