#include "app/TestGame.h"
#include "farm/view/FarmView.h"
#include "farm/world/FarmHandlers.h"
#include "framework/core/SceneLoader.h"
#include "framework/persistence/TestSaves.h"
#include "services/GameBehaviourController.h"
#include <gmock/gmock.h>

namespace Bramblewick::Farm {
namespace {

// Behind the loading screen the farm fills over several frames. In the middle of that anything may happen.
struct FarmArrival : testing::Test {
    Lodestar::TestFolder folder;
    std::optional<TestGame> game{TestSetup{.dataFolder = folder.path, .width = 90, .height = 160}};
    int arrivals = 0;

    void SetUp() override {
        game->Picture().drawToWindow = false;
        game->core.CreateCore();
        Listen();
        SetOut();
    }
    void Listen() {
        game->Get<MyFarmLoader>("MyFarm").onFarmLoaded.Add(&game->knowing, [this] { ++arrivals; });
    }
    FarmView* View() { return game->world.scenes.FindComponent<FarmView>(); }
    void SetOut() {  // until some of its houses stand
        game->Get<MyFarmLoader>("MyFarm").LoadMyFarm();
        for (int i = 0; i < 1000 && !(View() && !View()->Buildings().empty()); ++i)
            game->world.Step(1 / 60.0);
        ASSERT_TRUE(View());
        ASSERT_FALSE(View()->IsLoaded());
    }
    bool ScreenGoes() {
        for (int i = 0; i < 1000 && game->Get<SceneLoader>().IsAnySceneLoadingRightNow(); ++i)
            game->world.Step(1 / 60.0);
        return !game->Get<SceneLoader>().IsAnySceneLoadingRightNow() && game->world.scheduler.TimeScale() == 1;
    }
};

TEST_F(FarmArrival, IsSeenWhole) {
    EXPECT_EQ(game->world.scheduler.TimeScale(), 0) << "nothing of it is missed";
    Engine::Screen::Of(game->world).Resize(160, 90);
    while (game->world.scheduler.TimeScale() == 0)
        game->world.Step(1 / 60.0);
    EXPECT_TRUE(View()->IsLoaded());
    EXPECT_FALSE(View()->Animals().empty());
    EXPECT_TRUE(ScreenGoes());
    EXPECT_EQ(arrivals, 1);
    EXPECT_THAT(game->errors, testing::IsEmpty());
}

TEST_F(FarmArrival, EndsWithTheScene) {
    game->world.scenes.Load("Match");
    EXPECT_TRUE(ScreenGoes());
    EXPECT_EQ(arrivals, 0);
    SetOut();
    EXPECT_TRUE(ScreenGoes());
    EXPECT_EQ(arrivals, 1);
}

TEST_F(FarmArrival, EndsWithTheGame) {
    GameBehaviourController::Restart(game->world, true);
    game->Run(1);
    EXPECT_EQ(game->world.scenes.ActiveScene(), "StartScene");
    EXPECT_EQ(game->world.scheduler.TimeScale(), 1);
    game->core.Init();
    Listen();
    SetOut();
    EXPECT_FALSE(game->Logged("exception: "));
    game.reset();  // the player quits
    EXPECT_EQ(arrivals, 0);
}

TEST_F(FarmArrival, KeepsNobodyBehindTheScreenWhenItFails) {
    View()->AnimalAdded.Add(&game->knowing, [] { throw std::runtime_error("a guest"); });
    EXPECT_TRUE(ScreenGoes());
    EXPECT_TRUE(game->Logged("a guest"));
}

}
}
