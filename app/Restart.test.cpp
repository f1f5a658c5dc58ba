#include "app/Game.h"
#include "engine/scene/SceneManager.h"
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
    Engine::World world;
    std::string exceptions;
    SetUpGame(world, {.assetFolder = "assets", .dataFolder = saves.path});
    auto& core = *world.FindService<Core>();
    world.journal.onMessage.Add(&core, [&](Engine::Severity severity, const std::string& text) {
        if (severity == Engine::Severity::Exception)
            exceptions += text + "\n";
    });
    ASSERT_TRUE(world.scenes.Load("StartScene"));
    for (int start = 0; start < 4; ++start) {
        SCOPED_TRACE(start);
        for (int i = 0; i < 5000 && !core.IsCreated(); ++i) {
            world.Step(1 / 60.0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(core.IsCreated());
        for (int i = 0; i < 400; ++i)
            world.Step(1 / 60.0);
        if (start % 2)
            core.DiContainer().Resolve<SceneLoader>().LoadMatch();
        for (int i = 0; i < 30; ++i)
            world.Step(1 / 60.0);
        GameBehaviourController::Restart(world, true);
        world.Step(1 / 60.0);
        world.Step(1 / 60.0);
        EXPECT_EQ(world.scenes.ActiveScene(), "StartScene");
    }
    EXPECT_EQ(exceptions, "");
}

}
}
