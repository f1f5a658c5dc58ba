#include "app/GrownFarm.h"
#include "engine/assets/Assets.h"
#include "framework/core/SceneLoader.h"
#include "framework/persistence/TestSaves.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/mechanics/Match3Loader.h"
#include "ui/DynamicAssetLoader.h"
#include "ui/UiManager.h"
#include "ui/WindowBehaviour.h"
#include "ui/WindowLoader.h"
#include <gtest/gtest.h>
#include <thread>

namespace Bramblewick {
namespace {

// A phone ends a game that takes too much.
constexpr std::size_t mostBytes = 150'000'000;

struct FullFarm : Lodestar::TestFolder {
    FullFarm() { Farm::GrowFarm(path, 9, 61); }
};

struct TextureMemory : testing::Test, FullFarm, TestGame {
    using TestGame::Run;
    Engine::Graphics* graphics = &Picture();

    TextureMemory() : TestGame({.dataFolder = path, .width = 360, .height = 640}) {
        graphics->drawToWindow = false;  // but for what is counted
        core.Init();
    }
    void Load(const std::string& scene) {
        ASSERT_TRUE(world.scenes.Load(scene));
        Run(3);
    }
    // As long as it goes on, no picture may take more. Draw calls count at its end.
    void Expect(const std::string& what, const std::function<bool()>& goesOn = [] { return false; }) {
        std::size_t bytes = 0;
        std::string held;
        graphics->drawToWindow = true;
        do {
            world.Step(1 / 60.0);
            const auto& frame = graphics->Statistics();
            if (frame.textureBytes > bytes)
                held = graphics->DescribeTextures();
            bytes = std::max(bytes, frame.textureBytes);
        } while (goesOn());
        graphics->drawToWindow = false;
        EXPECT_LE(bytes, mostBytes) << what << " holds\n" << held;
        EXPECT_LT(graphics->Statistics().drawCalls, 60) << what;
    }
    // Behind the loading screen, as a player does, until the scene before is forgotten.
    void Change(const std::string& scene) {
        auto& loader = Get<SceneLoader>();
        loader.LoadSceneAsync(scene);
        double left = 2.5;
        Expect("the way to " + scene, [&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // others decode
            return loader.IsAnySceneLoadingRightNow() || (left -= 1 / 60.0) > 0;
        });
    }
    void ExpectWindows(const std::string& scene) {
        for (auto& window : Get<IAssetLoader>().AssetIds()) {
            WindowLoader::Show(world, window);
            Run(1);
            Expect(window + " in " + scene);
            for (auto& root : world.scenes.Roots())
                for (auto* open : root->GetComponentsInChildren<WindowBehaviour>())
                    if (open->IsActive())
                        open->Cancel();
            for (int i = 0; i < 10 && Get<UiManager>().HasActiveDialogs(); ++i)
                Run(0.3);
        }
    }
};

// One after the other, as in a long session. What a level shows only now and then is there, too.
TEST_F(TextureMemory, SufficesForEveryWindowAtHomeAndInALevel) {
    auto& assets = *world.FindService<Engine::Assets>();
    Load("Farm");
    assets.Preload({"cast"});  // somebody spoke
    ExpectWindows("Farm");

    auto level = std::make_shared<Match3::Match3Level>(Match3::Match3Level{.levelIndex = 30});  // with hidden objects
    Get<Match3::IMatch3Controller>().StartDebugLevel(level);
    Change("Match");
    assets.Preload({"abilities"});  // an animal helped
    ExpectWindows("Match");

    Change("Farm");
}

TEST_F(TextureMemory, KeepsTheBoostersOfALevelWhateverWindowsCameBefore) {
    auto& assets = *world.FindService<Engine::Assets>();
    auto shovel = assets.FindSprite("rewards/booster_delete_chip");
    auto borrow = [&](const char* atlas) {
        auto loan = assets.Borrow({atlas});
        for (int i = 0; i < 3000 && assets.Loading({atlas}); ++i) {
            world.Step(0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    };
    borrow("rewards");
    auto level = std::make_shared<Match3::Match3Level>(Match3::Match3Level{.levelIndex = 30});
    Get<Match3::IMatch3Controller>().StartDebugLevel(level);
    Load("Match");
    borrow("cast");
    EXPECT_TRUE(shovel->texture->place) << "the next picture would wait for it";
}

}
}
