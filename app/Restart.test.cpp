#include "app/TestGame.h"
#include "framework/core/SceneLoader.h"
#include "framework/persistence/TestSaves.h"
#include "services/GameBehaviourController.h"
#include <gtest/gtest.h>
#include <thread>

namespace Bramblewick {
namespace {

// The whole game, again and again: what a start has made is freed after the next one has begun, and whoever still named
// it would show here.
TEST(Restart, LeadsBackToTheStartAlsoDuringASceneLoad) {
    Lodestar::TestFolder saves;
    TestGame game({.dataFolder = saves.path});
    auto& world = game.world;
    auto& core = game.core;
    ASSERT_TRUE(world.scenes.Load("StartScene"));
    for (int start = 0; start < 4; ++start) {
        SCOPED_TRACE(start);
        for (int i = 0; i < 5000 && !core.IsCreated(); ++i) {
            world.Step(1 / 60.0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(core.IsCreated());
        game.Run(7);
        if (start % 2)
            game.Get<SceneLoader>().LoadMatch();
        game.Run(0.5);
        GameBehaviourController::Restart(world, true);
        world.Step(1 / 60.0);
        world.Step(1 / 60.0);
        EXPECT_EQ(world.scenes.ActiveScene(), "StartScene");
        game.knowing.Listen(core);
    }
    EXPECT_FALSE(game.Logged("exception: "));
}

}
}
