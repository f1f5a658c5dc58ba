#include "framework/core/DateTime.h"
#include "framework/persistence/TestSaves.h"
#include "services/AndroidNotificationController.h"
#include "services/Module.h"
#include "services/SystemNotifications.h"
#include <gmock/gmock.h>

namespace Bramblewick {
namespace {

struct Lives : NotificationInfoService {
    int seconds = 600;
    std::vector<NotificationInfo> GetNotificationsInfo() override { return {{"lives_restored", seconds, {}}}; }
    void HandleNotification(const std::string&) override {}
};

struct Game : Lodestar::TestGame {
    explicit Game(const Lodestar::TestFolder& folder) : TestGame(folder, {ServicesModule}) {
        world.assetFolder = "assets";
        core.CreateCore();
    }
    void Pause() { Raise(world, "onPause", world.onPause, true); }
    std::vector<std::int64_t> Delays() {  // in whole minutes from now
        std::vector<std::int64_t> delays;
        for (auto& notification : Get<SystemNotifications>().Pending())
            delays.push_back((notification.time - DateTime::Now().Unix() + 30) / 60);
        return delays;
    }
};

TEST(Notifications, EachPauseReplacesThoseOfTheLastOne) {
    Lodestar::TestFolder folder;
    Lives lives;
    {
        Game game(folder);
        game.Get<RegisterNotificationService>().RegisterService(lives, "Match3Controller");
        game.Pause();
        game.Pause();
        EXPECT_EQ(game.Delays().size(), 11u);  // after two days, nine times three days, and the lives
        EXPECT_EQ(game.Delays().front(), 2 * 24 * 60);
        EXPECT_EQ(game.Delays().back(), 10);
    }
    Game game(folder);  // killed and started again
    game.Pause();
    EXPECT_EQ(game.Delays().size(), 10u);
    game.Get<RegisterNotificationService>().SetEnabled(false);
    EXPECT_TRUE(game.Delays().empty());
    game.Pause();
    EXPECT_TRUE(game.Delays().empty());
    EXPECT_FALSE(Game(folder).Get<RegisterNotificationService>().Enabled());
}

TEST(Notifications, WhatIsDueIsShownOnceAndOnlyWhileNobodyPlays) {
    Lodestar::TestFolder folder;
    Game game(folder);
    std::vector<std::string> shown;
    auto& system = game.Get<SystemNotifications>();
    system.show = [&](const SystemNotification& notification) { shown.push_back(notification.message); };
    SystemNotification past{1, DateTime::Now().Unix() - 5, "Farm", "Come back"};
    system.SetNotification(past);
    system.SetNotification(past);
    game.Run(3);
    EXPECT_TRUE(shown.empty());
    game.Get<RegisterNotificationService>().SetEnabled(false);
    system.SetNotification(past);
    game.Pause();
    game.Run(3);
    EXPECT_THAT(shown, testing::ElementsAre("Come back"));
}

TEST(Notifications, WakeNobodyAtNight) {
    constexpr int hour = 60;
    EXPECT_EQ(AndroidNotificationController::QuietHoursShift(6 * hour), hour);
    EXPECT_EQ(AndroidNotificationController::QuietHoursShift(7 * hour), 0);
    EXPECT_EQ(AndroidNotificationController::QuietHoursShift(21 * hour), 0);
    EXPECT_EQ(AndroidNotificationController::QuietHoursShift(21 * hour + 1), 599);
}

}
}
