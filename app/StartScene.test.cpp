#include "app/Game.h"
#include "engine/host/Offscreen.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"
#include "framework/persistence/TestSaves.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

namespace Bramblewick {
namespace {

// Compares at half size with a picture beside this file. Drivers round colours and edges a little differently, and the
// version in the corner changes: so many pixels may differ by more than a tenth. A missing chick is more.
void ExpectPicture(Engine::Graphics& graphics, const std::string& name) {
    constexpr int tolerance = 25;
    constexpr double allowed = 0.002;
    auto drawn = graphics.Screenshot().Half();
    auto path = "app/" + name;
    auto expected = std::filesystem::exists(path) ? Engine::Picture::Load(path) : Engine::Picture{};
    double different = Engine::DifferentShare(drawn, expected, tolerance);
    if (different <= allowed)
        return;
    auto kept = testing::TempDir() + name;
    drawn.Save(kept);
    ADD_FAILURE() << different * 100 << "% of the pixels differ. If that is meant: cp " << kept << ' ' << path;
}

TEST(StartScene, LooksAsItShouldInEveryWindow) {
    Engine::OffscreenContext context(540, 960);
    Lodestar::TestFolder saves;
    Engine::World world;
    SetUpGame(world,
        {.assetFolder = "assets",
            .dataFolder = saves.path,
            .picture = true,
            .sound = false,
            .seed = 1,
            .serverUrl = ""});
    auto& screen = Engine::Screen::Of(world);
    auto& graphics = *world.FindService<Engine::Graphics>();
    screen.Resize(540, 960);
    graphics.drawToWindow = false;  // only what is compared
    ASSERT_TRUE(world.scenes.Load("StartScene"));

    // Content is opened on other threads: the clock stands until it is there, so that all motions begin at one moment.
    auto& core = *world.FindService<Core>();
    for (int i = 0; i < 3000 && !core.IsCreated(); ++i) {
        world.Step(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(core.IsCreated());
    for (int i = 0; i < 480; ++i)
        world.Step(1 / 60.0);
    auto* start = world.scenes.Find("Start");  // wherever it lies
    ASSERT_TRUE(start && start->FindChild("Button") && start->FindChild("Button")->ActiveInHierarchy());

    graphics.drawToWindow = true;
    world.Step(1 / 60.0);
    ExpectPicture(graphics, "StartScene.png");
    screen.Resize(800, 600);  // while it runs
    world.Step(1 / 60.0);
    ExpectPicture(graphics, "StartSceneWide.png");
}

}
}
