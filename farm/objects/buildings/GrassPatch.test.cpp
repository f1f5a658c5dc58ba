#include "farm/objects/buildings/GrassPatch.h"
#include "app/TestGame.h"
#include "farm/world/FarmController.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm::MapObjects::Buildings {
namespace {

TEST(GrassPatch, GrowsItsGrassEachTimeItIsPlaced) {
    TestGame game;
    auto& scenes = game.world.scenes;
    scenes.Load("Farm");
    game.Run(0.5);
    auto make = [&](const char* json) { return scenes.Instantiate(*scenes.ParseTemplate(json, "test")); };
    make(R"({"name":"Gardener","GrassGenerator":{"grassMesh":{"triangles":[0,2,1],"vertices":[
            {"position":[0,0,0],"uv":[0,0],"color":"#00FF00FF"},{"position":[1,0,0],"uv":[1,0],"color":"#00FF00FF"},
            {"position":[0,1,0],"uv":[0,1],"color":"#00FF00FF"}]}}})");
    auto* patch = make(R"({"name":"Patch","GrassPatch":{"grassNumber":20,"grassScale":2},
                           "children":[{"name":"Grass","MeshRenderer":{}}]})")
                      ->GetComponent<GrassPatch>();
    auto* grass = patch->object().FindChild("Grass")->GetComponent<Engine::MeshRenderer>();
    auto buildings = game.Get<FarmController>("MyFarm").Buildings();
    ASSERT_FALSE(buildings.empty());
    patch->Activate(*buildings.front());
    ASSERT_TRUE(grass->mesh);
    auto first = grass->mesh;
    EXPECT_EQ(first->vertices.size(), 60u);
    patch->OnPutIntoObjectPool();
    patch->Activate(*buildings.front());
    EXPECT_NE(grass->mesh, first);
    EXPECT_TRUE(game.errors.empty()) << game.errors.front();
}

}
}
