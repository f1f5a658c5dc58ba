#include "ui/elements/CameraEffects.h"
#include "engine/host/Offscreen.h"
#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "start/TestContent.h"
#include <gtest/gtest.h>

namespace Bramblewick {
namespace {

using namespace Engine;

const Color red{1, 0, 0, 1}, green{0, 1, 0, 1};

// A screen of 100 x 100 pixels, each a unit of the world.
struct CameraEffects : testing::Test {
    OffscreenContext context;
    TestContent game;
    World& world = game.world;
    Graphics* graphics = nullptr;
    std::shared_ptr<Mesh> square = std::make_shared<Mesh>();
    CameraEffects() {
        Screen::Of(world).Resize(100, 100);
        graphics = &Graphics::Add(world);
        game.core.CreateCore();
        for (Vec2 at : {Vec2(-10, -10), Vec2(10, -10), Vec2(10, 10), Vec2(-10, 10)})
            square->vertices.push_back({Vec3(at, 0), {0, 0}, {}});
        square->triangles = {0, 1, 2, 0, 2, 3};
        square->Finish();
    }
    Camera& AddCamera(Vec3 at = {50, 50, -50}) {
        auto* object = world.scenes.Create("Camera");
        object->SetLocalPosition(at);
        auto* camera = object->AddComponent<Camera>();
        camera->orthographicSize = 50;
        return *camera;
    }
    MeshRenderer& AddSquare(Vec3 at, Color color, int layer = 0) {
        auto* object = world.scenes.Create("Square");
        object->SetLocalPosition(at);
        object->layer = layer;
        auto* renderer = object->AddComponent<MeshRenderer>();
        renderer->mesh = square;
        renderer->color = color;
        return *renderer;
    }
    static std::string At(const Picture& picture, int x, int y) {  // y up
        auto* p = picture.At(x, picture.height - 1 - y);
        return Color{float(p[0]) / 255, float(p[1]) / 255, float(p[2]) / 255, float(p[3]) / 255}.ToText();
    }
    const std::string black = Color{0, 0, 0, 1}.ToText(), white = Color{}.ToText(), clear = Color{0, 0, 0, 0}.ToText();
};

TEST_F(CameraEffects, TheMaskHoldsWhatIsNotDarkened) {
    auto& camera = AddCamera();
    camera.background = green;
    AddSquare({30, 50, 0}, red);
    AddSquare({70, 50, 0}, red, DarkeningPostEffect::notDarkenedLayer);
    auto* effect = camera.object().AddComponent<DarkeningPostEffect>();
    effect->UpdateDarkeningMask();
    auto mask = effect->rt->Read();
    EXPECT_EQ(At(mask, 70, 50), white);
    EXPECT_EQ(At(mask, 30, 50), black);
    world.Step(0.1);  // the frame is as it was
    auto frame = graphics->Screenshot();
    EXPECT_EQ(At(frame, 70, 50), red.ToText());
    EXPECT_EQ(At(frame, 5, 5), green.ToText());
}

TEST_F(CameraEffects, OutlinesAreARimAroundThings) {
    auto& camera = AddCamera();
    AddSquare({50, 50, 0}, red);
    camera.object().AddComponent<OutlinePostEffect>();
    auto* outline = camera.object().AddComponent<OutlineCamera>();
    outline->color = green;
    outline->displacement = 6;
    world.Step(0.1);
    EXPECT_EQ(At(outline->targetTexture->Read(), 50, 50), clear);
    auto frame = graphics->Screenshot();
    EXPECT_EQ(At(frame, 50, 50), red.ToText());
    for (auto [x, y] : {std::pair(63, 50), {37, 50}, {50, 63}, {50, 37}})
        EXPECT_EQ(At(frame, x, y), green.ToText()) << x << ", " << y;
    EXPECT_EQ(At(frame, 70, 50), black);
}

TEST_F(CameraEffects, AMaterialColoursTheWholePicture) {
    auto& camera = AddCamera();
    camera.background = green;
    AddSquare({50, 50, 0}, red);
    auto* effect = camera.object().AddComponent<StaticDOF>();
    effect->material = std::make_shared<Material>();
    effect->material->color = Color{1, 0, 1, 1};
    for (int frame = 0; frame < 3; ++frame)  // the effect is no part of what it works on
        world.Step(0.1);
    auto frame = graphics->Screenshot();
    EXPECT_EQ(At(frame, 50, 50), red.ToText());
    EXPECT_EQ(At(frame, 5, 5), black);
    effect->SetEnabled(false);
    world.Step(0.1);
    EXPECT_EQ(At(graphics->Screenshot(), 5, 5), green.ToText());
}

TEST_F(CameraEffects, OutlinedObjectsAreShownOnceMore) {
    auto& camera = AddCamera();
    camera.cullingMask = 1u << OutlinedObject::layer;
    auto& square = AddSquare({50, 50, 0}, red);
    auto* outlined = square.object().AddComponent<OutlinedObject>();
    outlined->material = std::make_shared<Material>();
    outlined->material->color = green;
    square.object().SetLocalPosition({20, 50, 0});
    world.Step(0.1);
    EXPECT_EQ(At(graphics->Screenshot(), 20, 50), green.ToText());
    square.object().SetActive(false);
    world.Step(0.1);
    EXPECT_EQ(At(graphics->Screenshot(), 20, 50), black);
}

TEST_F(CameraEffects, ShadowsFallAlongTheLight) {
    auto& camera = AddCamera({0, 50, 0});  // from above, north up
    camera.object().SetWorldRotation(LookRotation({0, -1, 0}, {0, 0, 1}));
    auto& square = AddSquare({0, 20, 0}, red);  // upright, from 10 to 30 above the ground
    auto* light = world.scenes.Create("Light");
    light->SetWorldRotation(LookRotation({0, -1, 1}));
    auto* shadows = camera.object().AddComponent<ShadowCamera>();
    shadows->lightTransform.SetPath("/Light");
    world.Step(0.1);
    ASSERT_TRUE(camera.target);
    auto map = camera.target->Read();
    EXPECT_EQ(At(map, 50, 70), black);  // 20 to the north of it
    EXPECT_EQ(At(map, 50, 55), clear);
    EXPECT_EQ(At(map, 50, 85), clear);
    EXPECT_EQ(At(map, 50, 79), black);
    shadows->isBlurEnabled = true;
    world.Step(0.1);
    auto soft = camera.target->Read();
    EXPECT_EQ(At(soft, 50, 70), black);
    int alpha = soft.At(50, 99 - 79)[3];
    EXPECT_TRUE(alpha > 100 && alpha < 250) << alpha;
    square.object().SetLocalPosition({0, 20, -40});
    world.Step(0.1);
    EXPECT_EQ(At(camera.target->Read(), 50, 30), black);
    EXPECT_FALSE(ShadowCamera::SetUpShadowMatrix(camera, {1, 0, 0}));
}

}
}
