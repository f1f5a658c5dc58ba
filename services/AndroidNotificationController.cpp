#include "services/AndroidNotificationController.h"
#include "framework/core/DateTime.h"
#include "framework/core/Log.h"
#include "framework/persistence/DeviceSettings.h"
#include "services/sdk/PlatformDialog.h"
#include "services/SystemNotifications.h"
#include "text/Strings.h"
#include <ctime>

namespace Bramblewick {

static constexpr const char* storageKey = "localNotifications";
static constexpr int day = 24 * 3600;

void AndroidNotificationController::OnInjected() {
    RegisterService(*this, "AndroidNotificationController");
    core->onStart.Add(this, [this] {
        state = DeviceSettings::Of(world())
                    .GetOrTakeFrom<NotificationState>(*storage, storageKey)
                    .value_or(NotificationState{});
    });
    core->onApplicationPause.Add(this, [this] { ScheduleAllNotifications(); });
}

// ---- the player's choice ----

void AndroidNotificationController::SetEnabled(bool enabled) {
    Log::Info(std::string("AbstractNotificationController enabled: ") + (enabled ? "True" : "False"));
    state = {enabled, true};
    DeviceSettings::Of(world()).Put(storageKey, *state);
    if (!enabled)
        system->Replace({});
}

void AndroidNotificationController::ShowEnableProposeDialog() {
    if (Enabled() || !dialog)
        return;
    auto& strings = Strings::Of(world());
    dialog->Show(strings.Get("propose_notification_title"), strings.Get("propose_notification_description"),
        strings.Get("propose_notification_ok"), strings.Get("propose_notification_cancel"), {this, [this](bool wanted) {
                                                                                                 if (wanted)
                                                                                                     SetEnabled(true);
                                                                                             }});
}

// ---- who reminds ----

void AndroidNotificationController::RegisterService(
    NotificationInfoService& infoService, const std::string& serviceName) {
    for (auto& [name, service] : notificationServices) {
        if (name != serviceName)
            continue;
        Log::Warning("NotificationInfoService " + serviceName + " registered twice");
        service = &infoService;
        return;
    }
    notificationServices.emplace_back(serviceName, &infoService);
}

std::vector<NotificationInfo> AndroidNotificationController::GetNotificationsInfo() {
    std::vector<NotificationInfo> reminders{{"two_days_left", 2 * day, {}}};
    for (int i = 1; i <= 9; ++i)
        reminders.push_back({"three_days_left", 3 * i * day, {}});
    return reminders;
}

// ---- when ----

int AndroidNotificationController::QuietHoursShift(int minuteOfDay) {
    constexpr int morning = 7 * 60, evening = 21 * 60, wholeDay = 24 * 60;
    if (minuteOfDay < morning)
        return morning - minuteOfDay;
    return minuteOfDay > evening ? wholeDay + morning - minuteOfDay : 0;
}

static std::int64_t AfterQuietHours(std::time_t time) {
    std::tm local{};
    ::localtime_r(&time, &local);
    return time + AndroidNotificationController::QuietHoursShift(local.tm_hour * 60 + local.tm_min) * 60;
}

void AndroidNotificationController::ScheduleAllNotifications() {
    if (!Enabled())
        return;
    const std::int64_t now = DateTime::Now().Unix();
    Random random{std::uint64_t(now)};  // its own: a pause changes nothing in a level
    std::vector<SystemNotification> all;
    for (auto& [name, service] : notificationServices)
        for (auto& notification : service->GetNotificationsInfo()) {
            const auto wanted = now + notification.timeInterval;
            const auto time = OverrideTime ? now + *OverrideTime : AfterQuietHours(wanted);
            const auto until = notification.trueFor ? wanted + notification.trueFor : 0;
            if (until && time >= until)
                continue;
            auto variant = std::to_string(random.Range(1, 6));
            notification.notificationText = Strings::Of(world()).GetWithEmoji(
                "local_notification_" + notification.notificationType + "_" + variant);
            Log::Info("ScheduleNotification from service= " + name + " with text= " + notification.notificationText);
            all.push_back({time, Strings::Of(world()).Get("game_name"), notification.notificationText, until});
        }
    system->Replace(std::move(all));
}

}
