#include "app/TestGame.h"
#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/CameraMovePath.h"
#include "farm/world/terrain/TerrainInputHandler.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm::Camera {
namespace {

struct Flights : testing::Test, TestGame {
    using TestGame::Run;
    Engine::Object ear;
    CameraController* camera = nullptr;
    int arrivals = 0;
    Callback<> arrived{&ear, [this] { ++arrivals; }};

    void SetUp() override {
        core.Init();
        world.scenes.Instantiate(*world.scenes.FindTemplate("farm/Ground"));
        camera = world.scenes.Instantiate(*world.scenes.FindTemplate("farm/Camera"))->GetComponent<CameraController>();
        Run(0.1);
        camera->SetPointCameraLooksAt({20, 0, 20});
    }
    Vec3 Place() const { return camera->object().WorldPosition(); }
    Vec3 Seen() const { return Place() + camera->object().WorldRotation() * Vec3(0, 0, camera->ZoomFactor()); }
};

TEST_F(Flights, CentresInATimeThatFitsTheWay) {
    camera->CenterCameraFast({20.9f, 0, 20}, arrived);
    EXPECT_EQ(arrivals, 1) << "it is there already";
    camera->CenterCameraFast({40, 0, 20}, arrived);
    Run(0.35);
    EXPECT_EQ(arrivals, 1);
    Run(0.1);
    EXPECT_EQ(arrivals, 2);
    EXPECT_LT(glm::distance(Seen(), {40, 0, 20}), 0.01f);
    EXPECT_TRUE(camera->IsInCamera({40, 0, 20}));
    EXPECT_FALSE(camera->IsInCamera({20, 0, 20}));
}

TEST_F(Flights, ACloseUpEndsInTheUsualView) {
    camera->zoomFactor = 50;
    camera->LockCamera({30, 0, 30}, {30, 215, 0}, 20, 1, arrived, 2);
    Run(1.1);
    EXPECT_TRUE(arrivals == 1 && camera->Locked());
    EXPECT_LT(glm::distance(Seen(), {30, 2, 30}), 0.01f);
    camera->UnlockCamera(arrived);
    Run(1.1);
    EXPECT_FALSE(camera->IsLocking() || camera->Locked());
    EXPECT_FLOAT_EQ(camera->ZoomFactor(), camera->zoomParameters.defaultZoom);
    EXPECT_NEAR(camera->object().LocalAngles().x, camera->defaultRotation.x, 0.01f);
}

TEST_F(Flights, APathLeadsToItsLastPointAndACloseUpGoesOnFromThere) {
    ASSERT_FALSE(camera->cinematicPaths.empty());
    const auto& path = camera->cinematicPaths.front();
    camera->AnimateByPathInterpolated(path.name, 2, 0.5f, Vec3(0), true, arrived);
    Run(0.4);
    EXPECT_LT(glm::distance(Place(), path.points.front().position), 0.01f);
    Run(2);
    EXPECT_EQ(arrivals, 0);
    Run(0.2);
    EXPECT_EQ(arrivals, 1);
    EXPECT_LT(glm::distance(Place(), path.points.back().position), 0.01f);
    EXPECT_TRUE(camera->IsLocking());

    Vec3 before = Place();
    camera->LockCamera({20, 0, 20}, {30, 215, 0}, 25, 1, arrived);
    for (int i = 0; i < 80; ++i) {
        Run(1 / 60.0);
        EXPECT_LT(glm::distance(Place(), before), 2) << "no leap, frame " << i;
        before = Place();
    }
    EXPECT_EQ(arrivals, 2);
    EXPECT_LT(glm::distance(Seen(), {20, 0, 20}), 0.01f);

    camera->AnimateByPathInterpolated("no such path", 2, 0, Vec3(0), true, arrived);
    EXPECT_EQ(arrivals, 3) << "nobody waits for ever";
    camera->ResetMode();
    EXPECT_FALSE(camera->IsLocking());
}

TEST(CameraMovePath, HoldsWhatIsBesideItsCorridor) {
    World world;
    world.components.Add<CameraMovePathComponent>();
    auto* object = world.scenes.Create("Path");
    object->SetLocalPosition({100, 0, 0});
    auto& path = *object->AddComponent<CameraMovePathComponent>();
    path.volume.size = {40, 10, 40};
    path.points = {{{0, 0, 0}, 5}, {{10, 0, 0}, 3}};
    path.Init();
    EXPECT_TRUE(path.InsideVolume({120, 0, 20}));
    EXPECT_FALSE(path.InsideVolume({121, 0, 0}));
    struct Case {
        Vec3 from, to;
    };
    // The corridor is 4 wide halfway.
    for (auto& [from, to] : {Case{{104.99f, 0, 4.5f}, {104.99f, 0, 0}}, {{104.99f, 0, 3.5f}, {104.99f, 0, 3.5f}},
             {{98, 0, 4}, {98, 0, 4}}, {{109, 0, 2.5f}, {109, 0, 2.5f}}})
        EXPECT_LT(glm::distance(path.ClampPoint(from), to), 0.01f) << from.x << ' ' << from.z;
}

}
}
