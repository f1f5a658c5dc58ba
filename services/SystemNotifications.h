#pragma once
#include "engine/base/Object.h"
#include "engine/base/Reflect.h"
#include "framework/core/Core.h"

namespace Bramblewick {

struct SystemNotification {
    std::int32_t id = 0;    // of its kind; several may share one
    std::int64_t time = 0;  // when to show it: seconds since 1970, by this device's clock
    std::string title, message;
    bool operator==(const SystemNotification& o) const { return id == o.id && time == o.time; }
    REFLECT(id, time, title, message)
};

// The device's own service for what is to be shown while nobody plays. On a desktop it shows what is due as
// long as the program runs in the background and the system has a command for it. The rest is kept in a file,
// and listed by the console: Notifications
class SystemNotifications : public Object {
public:
    void OnInjected() override;
    void SetNotification(SystemNotification notification);  // one that is there already is not added again
    void CancelPendingNotification(std::int32_t id);        // all with this id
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
