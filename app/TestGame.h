#pragma once
#include "app/Game.h"
#include "content/AssetBundleManager.h"
#include "engine/host/Offscreen.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include "farm/world/FarmHandlers.h"
#include "framework/core/TestCore.h"
#include "services/sdk/LocalPages.h"
#include "tutorial/TutorialController.h"
#include <thread>

namespace Bramblewick {

struct TestSetup {
    std::string dataFolder{}, serverUrl{};  // empty: no saves, no server
    std::string language = "en";
    int width = 0, height = 0;  // of a picture; 0: none is drawn, as if on a phone
    std::uint64_t seed = 1;
    bool developer = false;
};

// What a picture is drawn with outlives the world.
struct TestPicture {
    std::optional<Engine::OffscreenContext> context;
    explicit TestPicture(const TestSetup& setup) {
        if (setup.width)
            context.emplace(setup.width, setup.height);
    }
};

// Without it each fresh game begins with the story and its lessons.
class KnowsTheFarm : public Lodestar::Object {
public:
    bool learns = false;
    void Listen(Lodestar::Core& core) {
        core.onStartComplete.Add(this, [this, &core] {
            if (learns)
                return;
            core.BuildUp(*this);
            triggers->ChangeBlockStatus("tutorial_game_start", Triggers::BlockStatus::FINISHED);
            farm->onFarmLoaded.Add(this, [this] {  // before the lessons are made
                if (!learns)
                    lessons->blockTypeReferences.clear();
            });
        });
    }

private:
    Lodestar::Reference<Tutorial::TutorialBlockContainer> lessons{this, "FarmTutorials"};
    Lodestar::Dependency<Triggers::TriggerSystem> triggers{this};
    Lodestar::Dependency<Farm::MyFarmLoader> farm{this, "MyFarm"};
};

// For tests that may tap Help: no browser opens on this machine, and none fails at some later time.
struct NoBrowser : PublisherSdk::LocalPages {
    void OnInjected() override {}
};

// For tests: the whole game on a clock that is stepped. Its core isn't created yet, so that parts can be mocked.
//     TestGame game({.dataFolder = folder.path});
//     game.core.CreateCore();              // or game.world.scenes.Load("StartScene"), which does it as for a player
struct TestGame : TestPicture, Lodestar::TestWorld {
    explicit TestGame(const TestSetup& setup = {})
        : TestPicture(setup), TestWorld([&](Engine::World& fresh) -> Lodestar::Core& {
              fresh.systemLanguage = setup.language;
              SetUpGame(fresh,
                  {.assetFolder = "assets",
                      .dataFolder = setup.dataFolder,
                      .picture = setup.width > 0,
                      .seed = setup.seed,
                      .developer = setup.developer,
                      .serverUrl = setup.serverUrl});
              return *fresh.FindService<Lodestar::Core>();
          }) {
        knowing.SetWorld(world);
        knowing.Listen(core);
        Engine::Screen::Of(world).Resize(setup.width ? setup.width : 1080, setup.height ? setup.height : 1920);
    }
    KnowsTheFarm knowing;
    // The content bundles for a player of this level, from the disk, which has its own pace.
    bool OpenContent(int sagaLevel = 1) {
        auto& content = AssetBundles::AssetBundleManager::Of(world);
        content.SaveSagaLevel(sagaLevel);
        bool isOpen = false;
        content.Activate([&] { isOpen = true; });
        for (int i = 0; i < 10000 && !isOpen; ++i) {
            Run(1 / 60.0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return isOpen;
    }
    Engine::Graphics& Picture() { return *world.FindService<Engine::Graphics>(); }
};

}
