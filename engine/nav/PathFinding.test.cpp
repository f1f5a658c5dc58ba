#include "engine/nav/PathFinding.h"
#include "engine/scene/SceneManager.h"
#include <gtest/gtest.h>

namespace Engine {
namespace {

struct Walker : PathFollower {
    int found = 0, reached = 0;
    void OnPathComplete(const WalkPath& path) override { found += path.complete; }
    void OnTargetReached() override { ++reached; }
    COMPONENT(Walker, PathFollower)
};

struct PathTest : testing::Test {
    World world;
    PathFinding& paths = PathFinding::Of(world.journal);
    NavGround* ground = nullptr;
    PathTest() {
        ground = world.scenes.Create("Ground")->AddComponent<NavGround>();
        ground->size = {20, 20};
    }
    NavArea& Area(Vec3 place, Vec2 size, bool blocks = true, int tag = 0) {
        auto* o = world.scenes.Create("Area");
        o->SetLocalPosition(place);
        auto* area = o->AddComponent<NavArea>();
        area->size = size;
        area->blocks = blocks;
        area->tag = tag;
        return *area;
    }
    Walker& Animal(Vec3 place) {
        auto* o = world.scenes.Create("Animal");
        o->SetLocalPosition(place);
        o->AddComponent<PathSeeker>();
        o->AddComponent<AvoidanceAgent>();
        return *o->AddComponent<Walker>();
    }
    void Run(double seconds) {
        for (double t = 0; t < seconds; t += 1 / 60.0)
            world.Step(1 / 60.0);
    }
};

TEST_F(PathTest, WaysLeadAroundWhatBlocks) {
    Area({0, 0, 0}, {2, 14});
    paths.Scan();
    EXPECT_FALSE(paths.IsWalkable({0, 0, 0}));
    EXPECT_TRUE(paths.IsWalkable({5, 0, 5}));
    EXPECT_FALSE(paths.IsWalkable({50, 0, 0}));
    auto path = paths.FindPath({-5, 0, 0}, {5, 0, 0});
    EXPECT_TRUE(path.complete);
    EXPECT_GE(path.points.size(), 4u);
    float furthest = 0;
    for (Vec3 p : path.points)
        furthest = std::max(furthest, std::abs(p.z));
    EXPECT_GT(furthest, 7) << "past the wall's end";
    EXPECT_NEAR(paths.Nearest({0, 0, 0})->x, 0, 2.2f);
}

TEST_F(PathTest, TagsLetSomeThrough) {
    Area({0, 0, 0}, {2, 30}, false, 3);
    paths.Scan();
    EXPECT_TRUE(paths.FindPath({-5, 0, 0}, {5, 0, 0}, 1 | 8).complete);
    auto barred = paths.FindPath({-5, 0, 0}, {5, 0, 0}, 1);
    EXPECT_FALSE(barred.complete);
    EXPECT_NEAR(barred.End().x, -1, 0.5f) << "as near as it comes";
}

TEST_F(PathTest, AnAnimalWalksThereAndSaysSoOnce) {
    Area({0, 0, 0}, {2, 10});
    paths.Scan();
    auto& animal = Animal({-5, 0, 0});
    animal.SearchPath({5, 0, 1});
    EXPECT_EQ(animal.found, 0) << "answered later";
    Run(1);
    EXPECT_EQ(animal.found, 1);
    EXPECT_GT(glm::length(animal.Velocity()), 1);
    EXPECT_EQ(animal.reached, 0);
    auto place = animal.Feet();
    animal.canMove = false;
    Run(1);
    EXPECT_LT(glm::distance(place, animal.Feet()), 0.01f);
    animal.canMove = true;
    Run(10);
    EXPECT_EQ(animal.reached, 1);
    EXPECT_LT(glm::distance(animal.Feet(), {5, 0, 1}), 0.3f);
}

TEST_F(PathTest, AnimalsDontWalkThroughEachOther) {
    paths.Scan();
    auto &one = Animal({-6, 0, 0}), &two = Animal({6, 0, 0.1f}), &sleeping = Animal({0, 0, 0});
    sleeping.GetComponent<AvoidanceAgent>()->locked = true;
    one.SearchPath({6, 0, 0});
    two.SearchPath({-6, 0, 0});
    float nearest = 100;
    for (int i = 0; i < 600; ++i) {
        world.Step(1 / 60.0);
        nearest =
            std::min({nearest, glm::distance(one.Feet(), two.Feet()), glm::distance(one.Feet(), sleeping.Feet())});
    }
    EXPECT_GT(nearest, 0.8f) << "two radii are 1; a light touch is allowed";
    EXPECT_EQ(one.reached + two.reached, 2);
    EXPECT_EQ(sleeping.Feet(), Vec3(0));
}

TEST_F(PathTest, SteeringStaysOnTheGround) {
    paths.Scan();
    auto& animal = Animal({7, 0, 0});
    animal.Steer({2, 0, 0});
    Run(5);
    EXPECT_NEAR(animal.Feet().x, 9.5f, 0.4f);
    animal.Steer({-2, 0, 0});
    Run(1);
    animal.Stop();
    Run(1);
    EXPECT_NEAR(animal.Feet().x, 7.7f, 0.5f);
}

TEST_F(PathTest, TheMapFollowsChanges) {
    bool done = false;
    world.journal.StartRoutine([](PathFinding* p, bool* d) -> Routine {
        co_await p->ScanAsync();
        *d = true;
    }(&paths, &done));
    EXPECT_TRUE(paths.IsScanning());
    Run(0.2);
    ASSERT_TRUE(done);
    auto& wall = Area({3, 0, 3}, {2, 2});
    EXPECT_TRUE(paths.IsAnyUpdateQueued());
    Run(0.2);
    EXPECT_FALSE(paths.IsWalkable({3, 0, 3}));
    wall.object().SetActive(false);
    Run(0.2);
    EXPECT_TRUE(paths.IsWalkable({3, 0, 3}));
    ground->object().DestroyNow();
    EXPECT_FALSE(paths.IsActive());
    EXPECT_TRUE(paths.FindPath({0, 0, 0}, {1, 0, 1}).points.empty());
}

}
}
