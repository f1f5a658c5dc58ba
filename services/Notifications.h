#pragma once
#include "framework/core/Names.h"
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// Reminders that the system shows while the game is closed.
namespace Bramblewick {

struct NotificationInfo {
    std::string notificationType;       // "lives_restored"; its texts are local_notification_lives_restored_1 to _5
    std::int32_t timeInterval = 0;      // seconds from now
    std::string notificationText = {};  // filled when it is scheduled
    std::int32_t trueFor = 0;           // seconds after that in which it may still be shown; 0: always
};

// Offered by who has something to remind of. It is asked each time the game is paused.
struct NotificationInfoService {
    virtual std::vector<NotificationInfo> GetNotificationsInfo() = 0;
    virtual void HandleNotification(const std::string& notificationType) = 0;  // the player has tapped it

protected:
    ~NotificationInfoService() = default;
};

struct RegisterNotificationService {
    // The service is a singleton: it lives as long as the game's core.
    virtual void RegisterService(NotificationInfoService& infoService, const std::string& serviceName) = 0;
    virtual void ShowEnableProposeDialog() = 0;  // asks the player, unless they are on
    virtual bool Enabled() const = 0;
    virtual void SetEnabled(bool enabled) = 0;

protected:
    ~RegisterNotificationService() = default;
};

struct NotificationCheatService {
    std::optional<std::int32_t> OverrideTime;  // seconds: every reminder comes after them

protected:
    ~NotificationCheatService() = default;
};

}
