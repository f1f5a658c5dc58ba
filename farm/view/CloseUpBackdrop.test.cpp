#include "farm/view/CloseUpBackdrop.h"
#include "app/TestGame.h"
#include "farm/objects/animals/AnimalGraphics.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/view/ui/AnimalPanel.h"
#include "farm/world/FarmViewHandlers.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm {
namespace {

TEST(CloseUpBackdrop, TheFarmRestsWhileOneAnimalIsLookedAt) {
    TestGame game({.width = 108, .height = 192});
    game.Picture().drawToWindow = false;  // nobody looks
    game.world.scenes.Load("Farm");
    game.Run(3);
    auto& scenes = game.world.scenes;
    auto& camera = *Engine::Camera::Main(game.world);
    auto& dog = *scenes.FindComponent<FarmViewAnimalsInfo>()->GetAnimalByType(Info::AnimalType::Dog_Small);
    auto isDrawn = [&](const Engine::SceneObject& object) { return !(camera.restingLayers >> object.layer & 1); };

    scenes.FindComponent<FarmZoomHandler>()->ZoomAnimal(dog, nullptr, AnimalPanelState::SimpleZoom);
    game.Run(0.5);
    EXPECT_EQ(camera.restingLayers, 0u) << "the camera is on its way";
    game.Run(2);
    EXPECT_FALSE(isDrawn(*scenes.Find("Ground")));
    EXPECT_TRUE(isDrawn(dog.Graphics()->object()));

    ASSERT_TRUE(scenes.FindComponent<UI::AnimalPanel>()->Hide());
    game.Run(0.5);
    EXPECT_EQ(camera.restingLayers, 0u);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

}
}
