#include "app/Game.h"
#include "cheats/CheaterView.h"
#include "economy/Wallet.h"
#include "engine/console/Console.h"
#include "engine/console/DeveloperGui.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/SagaInfo.h"
#include <gmock/gmock.h>

namespace Bramblewick::Cheater {
namespace {

using Engine::Vec2;

struct Game {
    explicit Game(bool developer) {
        SetUpGame(world, {.assetFolder = "assets", .dataFolder = "", .developer = developer, .serverUrl = ""});
        Engine::Screen::Of(world).Resize(1080, 1920);
        world.FindService<Core>()->Init();
        world.scenes.Load("Farm");
        Run(0.5);
    }
    void Run(double seconds) {
        for (double at = 0; at < seconds; at += 1 / 60.0)
            world.Step(1 / 60.0);
    }
    void Tap(Vec2 point) {
        for (auto phase : {Engine::PointerPhase::Down, Engine::PointerPhase::Up}) {
            world.FindService<Engine::Input>()->Pointer(0, phase, point);
            Run(0.05);
        }
    }
    template <class T> T& Get() { return world.FindService<Core>()->DiContainer().Resolve<T>(); }
    std::vector<std::string> Listed() {
        std::vector<std::string> names;
        for (auto* module : Get<CheaterView>().ActiveModules())
            names.push_back(module->Name());
        return names;
    }
    Engine::World world;
};

constexpr Vec2 toggle{1040, 1920 - 430};

TEST(Cheats, PlayersFindNoTrace) {
    Game game(false);
    EXPECT_FALSE(Engine::DeveloperGui::Of(game.world.journal).Covers(toggle));
    EXPECT_FALSE(Engine::Console::Of(game.world.journal).Run("AddCoins 5"));
    EXPECT_FALSE(Engine::Console::Of(game.world.journal).Run("QASlowDown"));
}

TEST(Cheats, TheMenuListsWhatFitsTheScene) {
    Game game(true);
    auto& view = game.Get<CheaterView>();
    game.Tap(toggle);
    ASSERT_TRUE(view.IsShown());
    EXPECT_THAT(game.Listed(), testing::IsSupersetOf({"Progress", "Currency", "Resources"}));
    EXPECT_THAT(game.Listed(), testing::Not(testing::Contains("Match 3")));
    game.Tap(toggle);
    EXPECT_FALSE(view.IsShown());
    game.Tap(toggle);
    game.world.scenes.Load("Match");
    game.Run(0.5);
    EXPECT_FALSE(view.IsShown()) << "it closes with its scene";
    game.Tap(toggle);
    EXPECT_THAT(game.Listed(), testing::Contains("Match 3"));
}

}
}
