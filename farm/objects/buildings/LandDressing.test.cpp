#include "farm/objects/buildings/LandDressing.h"
#include "app/TestGame.h"
#include "engine/nav/PathFinding.h"
#include "farm/objects/buildings/BuildingGraphics.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm {
namespace {

using namespace Engine;

// A land's corner is at 0; it is 15 wide, with lanes along its sides.
struct LandDressing : testing::Test {
    TestGame game;
    Engine::SceneManager& scenes = game.world.scenes;
    SceneObject* ground = nullptr;

    void SetUp() override {
        game.core.CreateCore();
        ground = scenes.Create("Ground");
        ground->SetLocalPosition({7.5f, 0, 7.5f});
        ground->AddComponent<NavGround>()->size = {18, 18};
    }
};

TEST_F(LandDressing, AnimalsReachEveryLaneAndWalkThroughNoFence) {
    auto& map = PathFinding::Of(*ground);
    for (const char* house : {"farmhouse_3", "barn_3", "windmill_3", "dairy_3", "cider_press_3", "beehives_3",
             "bakery_3", "observatory_3", "DogHouse"}) {
        SCOPED_TRACE(house);
        auto* source = scenes.FindTemplate(std::string("farm/buildings/") + house);
        ASSERT_TRUE(source);
        auto* model = scenes.Instantiate(*source);
        game.Run(0.2);
        map.Scan();
        for (Vec3 lane : {Vec3(7.5f, 0, 0), Vec3(0, 0, 7.5f), Vec3(15, 0, 7.5f), Vec3(7.5f, 0, 15)})
            EXPECT_TRUE(map.FindPath({7.5f, 0, 7.5f}, lane).complete) << lane.x << ", " << lane.z;
        EXPECT_FALSE(map.IsWalkable({13.2f, 0, 11}));  // the near corner's fence
        model->Destroy();
        game.Run(0.1);
    }
}

TEST(TaskBoard, GrowsToItsOwnSizeHoweverOftenItComes) {
    TestGame game;
    game.core.CreateCore();
    auto* house = game.world.scenes.Instantiate(*game.world.scenes.FindTemplate("farm/buildings/farmhouse_0"));
    auto& graphics = *house->GetComponent<MapObjects::Buildings::BuildingGraphics>();
    auto* board = house->FindChild("Board");
    const auto size = board->localScale();
    for (double seconds : {0.1, 1.0}) {
        graphics.SetBillboardActive(false);
        graphics.SetBillboardActive(true);
        EXPECT_LT(board->localScale().x, size.x);
        game.Run(seconds);
    }
    EXPECT_EQ(board->localScale(), size);
}

TEST_F(LandDressing, WhatHasGrownIsWalkedAround) {
    auto& map = PathFinding::Of(*ground);
    map.Scan();
    auto* model = scenes.Instantiate(*scenes.FindTemplate("farm/buildings/barn_3"));
    model->GetComponentInChildren<MapObjects::Buildings::LandDressing>()->Grow();
    game.Run(3);
    int things = 0;
    for (auto* area : model->GetComponentsInChildren<NavArea>())
        if (area->blocks && area->outline.empty()) {
            ++things;
            EXPECT_FALSE(map.IsWalkable(area->object().WorldPosition())) << area->object().FullPath();
        }
    EXPECT_GT(things, 3);
}

}
}
