#include "engine/base/Random.h"
#include "events/adventure/map/WaypointBehaviour.h"
#include "framework/core/TestCore.h"
#include <gtest/gtest.h>

namespace Bramblewick::Events {
namespace {

using namespace Engine;

struct Waypoints : testing::Test {
    Lodestar::TestCore game{{[](Injectables& module) { module.Component<WaypointBehaviour>(); }}};
    Random chance{5};
    void SetUp() override { game.core.CreateCore(); }
    WaypointBehaviour& Make(float inner, float outer, float free = 0) {
        auto& point = *game.world.scenes.Create("Waypoint")->AddComponent<WaypointBehaviour>();
        point.object().SetLocalPosition({10, 0, 20});
        point.innerRadius = inner;
        point.outerRadius = outer;
        point.free = free;
        return point;
    }
};

TEST_F(Waypoints, PointsLieInTheRingAndNeverBeforeTheNumber) {
    auto& waypoint = Make(1.5f, 2.5f, 1);
    int beside = 0;
    for (int i = 0; i < 2000; ++i) {
        const Vec3 p = waypoint.GetRandomPointAround(chance) - waypoint.GetLocation();
        const float away = glm::length(p);
        ASSERT_TRUE(away > 1.499f && away < 2.501f && p.y == 0) << away;
        ASSERT_TRUE(p.z > 0 || std::abs(p.x) >= 1) << p.x << ' ' << p.z;
        beside += p.z < 0;
    }
    EXPECT_GT(beside, 300) << "to both sides of it there is room";
}

TEST_F(Waypoints, PuppiesKeepApartAsFarAsThereIsRoom) {
    for (auto [outer, kept] : {std::array{2.6f, 1.5f}, {0.6f, 0.3f}}) {
        auto& waypoint = Make(0.5f, outer);
        std::vector<Vec3> taken;
        for (int i = 0; i < 5; ++i) {
            const Vec3 spot = waypoint.GetFreePoint(chance, taken);
            for (Vec3 other : taken)
                EXPECT_GE(glm::distance(spot, other), kept);
            taken.push_back(spot);
        }
    }
}

TEST_F(Waypoints, WhereNothingIsAllowedAPuppyStandsAllTheSame) {
    auto& waypoint = Make(1, 2);
    const Vec3 spot = waypoint.GetFreePoint(chance, {}, [](Vec3) { return false; });
    EXPECT_LT(glm::distance(spot, waypoint.GetLocation()), 2.01f);
    for (int i = 0; i < 100; ++i)
        EXPECT_GT(waypoint.GetFreePoint(chance, {}, [](Vec3 p) { return p.x > 10.5f; }).x, 10.5f);
}

}
}
