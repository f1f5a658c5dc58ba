#include "services/SystemNotifications.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/console/Console.h"
#include "engine/time/Routine.h"
#include "framework/core/DateTime.h"
#include "framework/core/Log.h"
#include "services/sdk/SystemProgram.h"

namespace Bramblewick {

static std::string File(const World& world) {
    return world.dataFolder.empty() ? std::string() : world.dataFolder + "/notifications.json";
}

void SystemNotifications::OnInjected() {
    show = [this](const SystemNotification& notification) {
        auto icon = "--icon=" + world().assetFolder + "/resources/pictures/icon.png";
        if (!StartProgram({"notify-send", "--app-name", notification.title, icon, "--", notification.title,
                notification.message}))
            Log::Info("Notification: {0}", notification.message);
    };
    try {
        if (auto kept = ReadFile(File(world())))
            pending = FromJson<std::vector<SystemNotification>>(*kept);
    } catch (const JsonError& error) {
        Log::Warning(std::string("The reminders can't be read: ") + error.what());
    }
    core->onApplicationPauseLate.Add(this, [this] { watch = StartRoutine(WhileAway()); });
    core->onApplicationFocus.Add(this, [this] {
        if (watch)
            StopRoutine(watch);
    });
    Console::Of(*this).Add(this, "Notifications", "What the system is to remind the player of", [this] {
        for (auto& notification : pending) {
            auto time = DateTime::FromUnix(notification.time).ToText();
            Log::Info(time + "  " + notification.message);
        }
    });
}

void SystemNotifications::Replace(std::vector<SystemNotification> notifications) {
    if (pending.empty() && notifications.empty())
        return;
    pending = std::move(notifications);
    Keep();
}

Routine SystemNotifications::WhileAway() {
    for (;;) {
        co_await RealSeconds{1};
        ShowDue();
    }
}

void SystemNotifications::ShowDue() {
    const auto now = DateTime::Now().Unix();
    auto isDue = [now](const SystemNotification& notification) { return notification.time <= now; };
    std::vector<SystemNotification> due;
    std::ranges::copy_if(pending, std::back_inserter(due), isDue);
    if (due.empty())
        return;
    std::erase_if(pending, isDue);
    Keep();  // before it is shown: none comes twice
    for (auto& notification : due)
        if (!notification.until || now < notification.until)  // the device may have slept
            show(notification);
}

void SystemNotifications::Keep() const {
    std::string error;
    if (auto path = File(world()); !path.empty() && !WriteFile(path, ToJson(pending), &error))
        Log::Warning("The reminders can't be kept: " + error);
}

}
