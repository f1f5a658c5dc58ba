#include "events/EventsControllerImplementation.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/FarmSettings.h"
#include "framework/core/Tools.h"
#include "text/Strings.h"
#include "ui/FarmViewEvents.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"

// What the player hears of the events, and the way into them.
namespace Bramblewick::Events {

using std::chrono::seconds;
using NotificationData = EventsNotificationsSettings::NotificationData;

// ---- the way in ----

void EventsControllerImplementation::ShowEventEnterWindow(EventName name) {
    auto tell = [this](SystemWindow::Data message) {
        uiManager->ShowSystemWindow({.Data = std::move(message)}, TargetDialog::NEW);
    };
    if (!IsSagaLevelReached())
        return tell({"eventsunavailable", {farmSettings->FarmEventUnlockLevel}});
    if (!IsOnline())
        return tell({"nointernet"});
    if (auto* event = Current(name))
        return EnterEvent(event->id, {});
    uiManager->ShowDialogWindow("NoActiveEventWindow", {}, TargetDialog::CURRENT);
}

void EventsControllerImplementation::EnterEvent(std::uint64_t id, Callback<> onFinished) {
    auto* event = Find(id);
    auto* rules = event && event->isActive ? OpenEvent(event->name) : nullptr;
    if (!rules)
        return onFinished();
    auto& unknown = Data()->NeedIntroduceEvents;
    bool intro = unknown.contains(id) && unknown[id];
    if (intro)
        warnings.emplace(id, DueWarning(*event));  // the invitation says it
    auto skin = event->skin;                       // the list may be made anew at any time
    rules->Load(skin, intro, {this, [this, id, onFinished] {
                                  if (auto entry = Data()->NeedIntroduceEvents.find(id);
                                      entry != Data()->NeedIntroduceEvents.end()) {
                                      entry->second = false;
                                      Save();
                                  }
                                  onFinished();
                              }});
}

// One at each homecoming. What ends first comes first: of equals, the queue shows the one added last.
void EventsControllerImplementation::QueueIntroductions() {
    if (!Tools::IsFarmScene(world().scenes.ActiveScene()))
        return;
    std::vector<const ScheduledEvent*> order;
    for (auto& event : events)
        order.push_back(&event);
    std::ranges::sort(order, std::greater(), &ScheduledEvent::endDate);
    for (auto* event : order)
        QueueIntroduction(*event);
}

void EventsControllerImplementation::QueueIntroduction(const ScheduledEvent& event) {
    auto entry = Data()->NeedIntroduceEvents.find(event.id);
    if (!queue || Current(event.name) != &event || entry == Data()->NeedIntroduceEvents.end() || !entry->second)
        return;
    auto enter = [this, id = event.id](Callback<> done) {
        auto unknown = Data()->NeedIntroduceEvents.find(id);
        if (unknown == Data()->NeedIntroduceEvents.end() || !unknown->second)
            return done();  // he has found it by himself meanwhile
        if (std::exchange(isIntroduced, true))
            return done();
        EnterEvent(id, std::move(done));
    };
    queue->Announce(std::make_unique<Farm::ShowDialogWindowEvent>(
        Callback<Callback<>>{this, enter}, Farm::ShowOrder::EventIntroduction));
}

void EventsControllerImplementation::TryToExit() {
    farm->LoadMyFarm();
    miniEvents->UpdateEvents();
}

// ---- before the end, and at it ----

struct Reminder {
    std::string postfix;
    std::int32_t secondsToActivate, secondsRemain;
};
// Those whose moment is still to come.
static std::vector<Reminder> GetSchedules(const std::vector<NotificationData>& list, const TimerData& timer) {
    std::vector<Reminder> schedules;
    auto left = TotalSeconds(timer.RemainingTimeSpan());
    for (auto& entry : list)
        if (left >= entry.SecondsRemain)
            schedules.push_back(
                {entry.Postfix, std::int32_t(left - entry.SecondsRemain), std::int32_t(entry.SecondsRemain)});
    return schedules;
}

void EventsControllerImplementation::WarnBeforeEnd(const ScheduledEvent& event) {
    for (auto& reminder : GetSchedules(settings->inGameNotificationsData, *event.timer)) {
        auto warn = [this, id = event.id, postfix = reminder.postfix] {
            auto* running = Find(id);  // a device that has slept hears of several at once
            if (running && IsPlayerIn(running->name) && DueWarning(*running, 1) == postfix)
                Warn(*running, postfix);
        };
        inGameNotificationTimers.push_back(timers->CreateTimer(seconds(reminder.secondsToActivate), warn));
    }
}

void EventsControllerImplementation::CheckAlmostEnd(const ScheduledEvent& event) {
    if (!event.isActive || !IsPlayerIn(event.name))
        return;
    if (auto postfix = DueWarning(event); !postfix.empty() && !warnings.contains({event.id, postfix}))
        Warn(event, postfix);
}

// The latest that is already due; empty when none is. Reminders count whole seconds, and so come a little too early.
std::string EventsControllerImplementation::DueWarning(const ScheduledEvent& event, double early) const {
    if (IsWon(event.name))
        return "";
    auto left = TotalSeconds(event.timer->RemainingTimeSpan()) - early;
    const NotificationData* fitting = nullptr;
    for (auto& entry : settings->inGameNotificationsData)
        if (left > 0 && left <= entry.SecondsRemain && (!fitting || entry.SecondsRemain < fitting->SecondsRemain))
            fitting = &entry;
    return fitting ? fitting->Postfix : "";
}

bool EventsControllerImplementation::IsWon(EventName name) const {
    auto* rules = Rules(name);
    return rules && rules->IsWon();
}

bool EventsControllerImplementation::IsPlayerIn(EventName name) const {
    auto* rules = OpenEvent(name);
    return rules && rules->Location() == player->Location();
}

void EventsControllerImplementation::ShowMessage(
    EventName name, const std::string& postfix, TargetDialog target, Callback<> onClose) {
    SystemWindow::Data message{KeyFor("event_", name) + "_" + postfix};
    uiManager->ShowSystemWindow({.Data = std::move(message), .OnCloseCallback = std::move(onClose)}, target);
}

// After what else the scene has to show.
void EventsControllerImplementation::Warn(const ScheduledEvent& event, const std::string& postfix) {
    auto show = [this, id = event.id, name = event.name, postfix](Callback<> done) {
        auto* running = Find(id);
        if (!running || DueWarning(*running, 1) != postfix)
            return done();  // it has ended meanwhile
        warnings.emplace(id, postfix);
        ShowMessage(name, postfix, TargetDialog::NEW, std::move(done));
    };
    if (queue)
        queue->AddEvent(std::make_unique<Farm::ShowDialogWindowEvent>(
            Callback<Callback<>>{this, show}, Farm::ShowOrder::EventWarning));
}

// At the end, and again at each arrival until he is at home: the player may go into another level before he has read
// it.
void EventsControllerImplementation::LeadHome() {
    if (over && IsPlayerIn(*over) && (!leading || leading->Done()))
        leading = StartRoutine(TellOfEnd(*over));
}

// After all that the event's scene still has to show, such as the gifts of its last level, but over the window in which
// the next level waits to be started.
Engine::Routine EventsControllerImplementation::TellOfEnd(EventName name) {
    co_await Engine::Until{[this] {
        return !sceneLoader->IsAnySceneLoadingRightNow() && !Tools::IsMatchScene(world().scenes.ActiveScene()) &&
            !(queue && queue->IsBusy()) && uiManager->CanCoverWindow();
    }};
    if (!IsPlayerIn(name))
        co_return;
    ShowMessage(name, "over", TargetDialog::CURRENT, {this, [this] { farm->LoadMyFarm(); }});  // however it is closed
}

std::vector<NotificationInfo> EventsControllerImplementation::GetNotificationsInfo() {
    auto event = std::ranges::find_if(events, [this](const ScheduledEvent& e) { return e.isActive && !IsWon(e.name); });
    if (event == events.end())
        return {};
    std::vector<NotificationInfo> list;
    for (auto& reminder : GetSchedules(settings->localNotificationsData, *event->timer))
        list.push_back({.notificationType = KeyFor("event_", event->name) + "_" + reminder.postfix,
            .timeInterval = reminder.secondsToActivate,
            .trueFor = reminder.secondsRemain});
    return list;
}
}
