#pragma once
#include "framework/core/Core.h"
#include "framework/core/Offered.h"
#include "services/Notifications.h"

namespace Lodestar {
class LocalStorage;
}

namespace Bramblewick {

class SystemNotifications;
struct PlatformDialog;

struct NotificationState {
    bool notificationEnabled = true;
    bool initialized = false;  // the player has chosen
    REFLECT(notificationEnabled, initialized)
};

// On every device: asks everybody who has something to remind of, each time the game is paused, and hands it to the
// device. It also has reminders of its own: to come back.
class AndroidNotificationController : public Object,
                                      public RegisterNotificationService,
                                      public NotificationInfoService,
                                      public NotificationCheatService {
public:
    void OnInjected() override;

    void RegisterService(NotificationInfoService& infoService, const std::string& serviceName) override;
    void ShowEnableProposeDialog() override;
    bool Enabled() const override { return state && state->notificationEnabled; }
    void SetEnabled(bool enabled) override;

    std::vector<NotificationInfo> GetNotificationsInfo() override;
    void HandleNotification(const std::string&) override {}

    // Minutes by which a reminder of this local time comes later, so that nobody is woken: from 21:01 to 07:00 until
    // seven.
    static int QuietHoursShift(int minuteOfDay);

private:
    void ScheduleAllNotifications();

    Dependency<Core> core{this};
    Dependency<Lodestar::LocalStorage> storage{this};
    Dependency<SystemNotifications> system{this};
    Offered<PlatformDialog> dialog{this};
    std::optional<NotificationState> state;
    std::vector<std::pair<std::string, NotificationInfoService*>> notificationServices;
};

}
