/*
 * Checks the batcher from an unknown key through splitting and baking to the loss of its batches
 * with a new scene.
 */
#include "farm/view/ManualBatcher.h"
#include "app/TestGame.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm {

TEST(ManualBatcher, JoinsMeshesUntilOneIsFull) {
    TestGame game;
    game.core.CreateCore();
    auto& batcher = game.Get<ManualBatcher>();
    auto mesh = std::make_shared<Engine::Mesh>();
    // Two such meshes make 64998 vertices and stay below 65000. A third would make 97497, so it
    // goes into a second part.
    mesh->vertices.resize(32499);
    mesh->vertices[2].position = {1, 0, 0};
    mesh->triangles = {0, 1, 2};
    batcher.Register(mesh, Engine::Mat4(1), "fences");
    EXPECT_FALSE(batcher.Find("fences")) << "it has to be created first";

    batcher.CreateBatch("fences", {});
    for (float x : {0.0f, 5.0f, 9.0f})
        batcher.Register(mesh, glm::translate(Engine::Mat4(1), Engine::Vec3(x, 0, 0)), "fences");
    batcher.Bake();
    auto& parts = batcher.Find("fences")->SubBatches();
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_EQ(parts[0].VertexCount(), 64998);
    auto& joined = *parts[0].container->GetComponent<Engine::MeshRenderer>()->mesh;
    EXPECT_EQ(joined.triangles.size(), 6u);
    // The last index is the second mesh's 2 shifted by 32499, which is 32501. That vertex stood at
    // x = 1 and was moved by 5, hence 6.
    EXPECT_EQ(joined.vertices[joined.triangles[5]].position, Engine::Vec3(6, 0, 0));
    game.world.scenes.Load("Match");
    game.Run(0.2);
    EXPECT_FALSE(batcher.Find("fences")) << "each scene begins anew";
}

}
