#pragma once
#include "framework/core/BaseSettingsAsset.h"

namespace Bramblewick::Events {

// When the player hears that an event is almost over: EventsNotificationsSettings.json.
class EventsNotificationsSettings : public BaseSettingsAsset {
public:
    struct NotificationData {
        std::string Postfix;       // of the texts "system_event_storeroom_POSTFIX" and "local_notification_event_…"
        double SecondsRemain = 0;  // before its end
        REFLECT(Postfix, SecondsRemain)
    };
    std::vector<NotificationData> localNotificationsData;   // while the game is closed
    std::vector<NotificationData> inGameNotificationsData;  // as windows
    REFLECT(localNotificationsData, inGameNotificationsData)
};

}
