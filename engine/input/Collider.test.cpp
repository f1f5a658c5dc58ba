#include "engine/input/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Widgets.h"
#include <gtest/gtest.h>

namespace Engine {
namespace {

struct Tapped : Component, IPointerClick {
    int taps = 0;
    Vec3 at{0};
    void OnPointerClick(PointerEvent& event) override {
        ++taps;
        at = event.hit.worldPoint;
    }
    COMPONENT(Tapped, Component, IPointerClick)
};

struct ColliderTest : testing::Test {
    World world;
    ColliderTest() {
        RenderModule(world);
        UiModule(world);
        Screen::Of(world).Resize(1000, 1000);
    }
    template <class C> C* Body(const char* name, Vec3 at) {
        auto* o = world.scenes.Create(name);
        o->SetLocalPosition(at);
        return o->AddComponent<C>();
    }
};

TEST_F(ColliderTest, ARayMeetsTheNearestFirstAndOnlyItsLayers) {
    auto* far = Body<BoxCollider>("Far", {0, 0, 9});
    auto* near = Body<SphereCollider>("Near", {0, 0, 4});
    auto* turned = Body<BoxCollider>("Turned", {0.6f, 0, 6});
    turned->object().SetLocalAngles({0, 0, 45});  // only its corner reaches the ray
    Body<BoxCollider>("Beside", {2, 0, 5});
    Body<BoxCollider>("Behind", {0, 0, -5});
    auto hits = RaycastAll(world, {{0, 0, 0}, {0, 0, 1}});
    ASSERT_EQ(hits.size(), 3u);
    EXPECT_EQ(hits[0].collider, near);
    EXPECT_NEAR(hits[0].distance, 3.5f, 1e-4f);
    EXPECT_EQ(hits[1].collider, turned);
    EXPECT_EQ(hits[2].collider, far);
    near->object().layer = 3;
    EXPECT_EQ(RaycastAll(world, {{0, 0, 0}, {0, 0, 1}}, ~(1u << 3)).front().collider, turned);
    EXPECT_EQ(OverlapSphere(world, {0, 0, 5.2f}, 0.8f, 1u << 3), near);
    EXPECT_EQ(OverlapSphere(world, {0, 9, 0}, 1), nullptr);
}

TEST_F(ColliderTest, AFingerReachesTheWorldWhereNoCanvasIsInItsWay) {
    auto* eye = world.scenes.Create("Camera");
    eye->SetLocalPosition({0, 0, -10});
    eye->AddComponent<Camera>()->orthographicSize = 5;
    eye->AddComponent<WorldRaycaster>();
    auto* body = Body<BoxCollider>("Cow", {2, 0, 0});
    auto* cow = body->object().AddComponent<Tapped>();
    auto tap = [&](Vec2 at) {
        auto* input = world.FindService<Input>();
        input->Pointer(0, PointerPhase::Down, at);
        input->Pointer(0, PointerPhase::Up, at);
        world.Step(1 / 60.0);
    };
    world.Step(1 / 60.0);
    tap({700, 500});
    tap({300, 500});
    EXPECT_EQ(cow->taps, 1);
    EXPECT_NEAR(cow->at.x, 2, 0.01f);
    auto* canvas = world.scenes.Create("Canvas");
    canvas->AddComponent<Canvas>();
    auto* cover = world.scenes.Create("Cover", canvas);
    cover->AddRect().sizeDelta = {3000, 3000};
    cover->AddComponent<Image>();
    world.Step(1 / 60.0);
    tap({700, 500});
    EXPECT_EQ(cow->taps, 1);
}

}
}
