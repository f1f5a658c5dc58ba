#pragma once
#include "engine/base/Object.h"
#include "engine/base/Reflect.h"
#include "framework/core/Core.h"

namespace Bramblewick {

struct SystemNotification {
    std::int64_t time = 0;  // when to show it: seconds since 1970, by this device's clock
    std::string title, message;
    std::int64_t until = 0;  // from then on it is not shown any more; 0: it always is
    REFLECT(time, title, message, until)
};

// The device's own service for what is to be shown while nobody plays. On a desktop it shows what is due as
// long as the program runs in the background and the system has a command for it. The rest is kept in a file,
// and listed by the console: Notifications
class SystemNotifications : public Object {
public:
    void OnInjected() override;
    void Replace(std::vector<SystemNotification> notifications);  // all that are to come, also those of an earlier run
    const std::vector<SystemNotification>& Pending() const { return pending; }

    std::function<void(const SystemNotification& notification)> show;  // how: the system's command, or a test

private:
    Routine WhileAway();
    void ShowDue();
    void Keep() const;

    Dependency<Core> core{this};
    std::vector<SystemNotification> pending;
    RoutineHandle watch;
};

}
