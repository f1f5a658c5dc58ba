#include "framework/link/RpcSystem.h"
#include "ui/SystemWindow.h"
#include "windows/TestGeneralWindows.h"

namespace Bramblewick {
namespace {

using ServiceMessagesTest = GeneralWindows;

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
