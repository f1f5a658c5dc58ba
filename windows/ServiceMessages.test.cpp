#include "framework/link/RpcSystem.h"
#include "services/AndroidNotificationController.h"
#include "ui/elements/PlatformDialog.h"
#include "ui/SystemWindow.h"
#include "windows/TestGeneralWindows.h"

namespace Bramblewick {
namespace {

using ServiceMessagesTest = GeneralWindows;

TEST_F(ServiceMessagesTest, AskForRemindersOnlyWhereThereAreNone) {
    auto& reminders = Resolve<RegisterNotificationService>();
    auto dialog = [&] { return game.world.scenes.Find("PlatformDialog"); };
    reminders.ShowEnableProposeDialog();
    EXPECT_FALSE(dialog());
    reminders.SetEnabled(false);
    reminders.ShowEnableProposeDialog();
    ASSERT_TRUE(dialog());
    PlatformDialog::Of(game.world).OnPositive();
    EXPECT_TRUE(reminders.Enabled());
}

TEST_F(ServiceMessagesTest, TellOnceThatTheGameIsTooOld) {
    Lodestar::ErrorArguments error;
    error.errorName = Lodestar::ErrorArguments::VersionOutdatedError;
    for (int i = 0; i < 2; ++i)
        Resolve<Lodestar::RpcSystem>().onRpcError(error);
    game.Run(1);
    auto* window = Window<SystemWindow>();
    ASSERT_TRUE(window);
    window->Cancel();
    game.Run(1);
    EXPECT_FALSE(ui->HasActiveDialogs());
}

}
}
