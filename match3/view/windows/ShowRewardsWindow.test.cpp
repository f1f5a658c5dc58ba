#include "match3/view/windows/ShowRewardsWindow.h"
#include "app/TestGame.h"
#include "economy/Wallet.h"
#include "framework/core/Core.h"
#include "ui/UiManager.h"
#include <gtest/gtest.h>

namespace Bramblewick {
namespace {

TEST(ShowRewardsWindow, WhatWasWonFliesToItsCounterAndTheWindowGoes) {
    TestGame game;
    game.core.CreateCore();
    game.world.scenes.Load("Farm");
    game.Run(0.5);
    auto& container = game.core.DiContainer();
    auto& wallet = container.Resolve<Wallet>();
    for (int coins : {0, 120}) {
        SCOPED_TRACE(coins);
        int before = wallet.Diamonds();
        if (coins)
            wallet.AddCoins(coins, "rewardbox", {}, true);
        int closed = 0;
        container.Resolve<UiManager>().ShowDialogWindow("Match3ShowRewardsWindow",
            {.Data = Match3ShowRewardsWindow::Data{.CoinsCount = coins},
                .OnCloseCallback = {&game.core, [&] { ++closed; }}},
            TargetDialog::NEW);
        game.Run(0.4);
        auto* window = game.world.scenes.FindComponent<Match3ShowRewardsWindow>();
        ASSERT_TRUE(window);
        auto& button = *window->object().FindChild("Panel/MainButton/Face")->GetComponent<Engine::Button>();
        auto& counter = window->object().FindChild("Counters/Coins/Number")->GetComponent<Engine::Text>()->text;
        EXPECT_FALSE(button.interactable);
        game.Run(2);
        EXPECT_TRUE(button.interactable);
        EXPECT_EQ(counter, std::to_string(before));
        button.onClick();
        button.onClick();
        game.Run(0.3);
        EXPECT_EQ(closed, 0 + !coins);
        game.Run(2.5);
        EXPECT_EQ(counter, std::to_string(before + coins));
        EXPECT_EQ(closed, 1);
    }
    EXPECT_TRUE(game.errors.empty()) << game.errors.front();
}

}
}
