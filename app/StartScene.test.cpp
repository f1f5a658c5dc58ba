#include "app/TestGame.h"
#include "engine/ui/Widgets.h"
#include "framework/persistence/TestSaves.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

namespace Bramblewick {
namespace {

// Compares at half size with a picture beside this file. Drivers round colours and edges a little differently, and the
// versions at the lower edge change: so many pixels may differ by more than a tenth. A missing chick is more.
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
    Lodestar::TestFolder saves;
    TestGame game({.dataFolder = saves.path, .width = 540, .height = 960});
    auto& world = game.world;
    auto& graphics = game.Picture();
    graphics.drawToWindow = false;  // only what is compared
    ASSERT_TRUE(world.scenes.Load("StartScene"));

    // Content is opened on other threads: the clock stands until it is there, so that all motions begin at one moment.
    for (int i = 0; i < 3000 && !game.core.IsCreated(); ++i) {
        world.Step(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(game.core.IsCreated());
    game.Run(8);
    auto* start = world.scenes.Find("Start");  // wherever it lies
    ASSERT_TRUE(start && start->FindChild("Button") && start->FindChild("Button")->ActiveInHierarchy());

    graphics.drawToWindow = true;
    world.Step(1 / 60.0);
    ExpectPicture(graphics, "StartScene.png");
    Engine::Screen::Of(world).Resize(800, 600);  // while it runs
    world.Step(1 / 60.0);
    ExpectPicture(graphics, "StartSceneWide.png");
}

}
}
