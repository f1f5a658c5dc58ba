/*
 * Renders extra pictures with a camera and, for outlines and the full-screen material, paints them
 * over its frame from an onDrawn handler. The effects share a pattern: get a target of the game's
 * size, swap the camera's material, warp or clearing, and call Render. Where the camera also draws
 * the normal frame, Borrowed puts its settings back when the scope ends. Without a Graphics
 * service there is no target, and the effects do nothing.
 */
#include "ui/elements/CameraEffects.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "engine/scene/SceneManager.h"
#include "ui/elements/CameraUtils.h"
#include <glm/gtc/matrix_transform.hpp>

namespace Bramblewick {

using namespace Engine;

namespace {

std::shared_ptr<RenderTarget> MakeScreenTarget(World& world) {
    auto* graphics = world.FindService<Graphics>();
    auto size = CameraUtils::GetGameSize(world);
    return graphics ? graphics->MakeTarget(int(size.x), int(size.y)) : nullptr;
}

MaterialPtr Silhouette(Color color, BlendMode blend = BlendMode::Normal) {
    auto material = std::make_shared<Material>();
    material->color = color;
    material->blend = blend;
    return material;
}

// What an effect changes in a camera for its own pictures is put back at the end.
class Borrowed {
    // Has to stay the first member: the initializers below read from it, and members are
    // initialized in the order of their declaration.
    Camera& camera;
    MaterialPtr replacement = camera.replacement;
    Mat4 warp = camera.warp;
    ClearMode clear = camera.clear;
    Color background = camera.background;

public:
    explicit Borrowed(Camera& c) : camera(c) {}
    Borrowed(const Borrowed&) = delete;
    ~Borrowed() {
        camera.replacement = replacement;
        camera.warp = warp;
        camera.clear = clear;
        camera.background = background;
    }
};

}

// ---- shadows ----------------------------------------------------------------------------------------
bool ShadowCamera::SetUpShadowMatrix(Camera& shadowCamera, Vec3 light) {
    // Moves each point along the light until it meets y = 0. For light (1, -1, 0), d is 1 and the
    // second column becomes (1, 0, 0), so the point (0, 2, 0) lands on (2, 0, 0).
    const Vec3 normal{0, -1, 0};
    float d = glm::dot(light, normal);
    // Light parallel to the ground gives d = 0, by which the matrix below would divide.
    if (std::abs(d) < 1e-4f)
        return false;
    Mat4 flat(1);
    for (int column = 0; column < 3; ++column)
        for (int row = 0; row < 3; ++row)
            flat[column][row] -= light[row] * normal[column] / d;
    shadowCamera.warp = flat;
    return true;
}

void ShadowCamera::OnStart() {
    camera->SetEnabled(false);  // drawn from here alone
    RebakeShadowMap();
}

void ShadowCamera::RebakeShadowMap() {
    auto* graphics = world().FindService<Graphics>();
    if (!graphics || !lightTransform || !SetUpShadowMatrix(*camera, lightTransform->WorldRotation() * Vec3(0, 0, 1)))
        return;
    if (!camera->target)
        camera->target = MakeScreenTarget(world());
    // This runs every frame, so the material is kept until shadowColor changes.
    if (!camera->replacement || !(camera->replacement->color == shadowColor))
        camera->replacement = Silhouette(shadowColor);
    camera->Render(*camera->target);
    // Four passes of the same narrow width; a single call would widen them.
    if (isBlurEnabled)
        for (int i = 0; i < 2; ++i)
            graphics->Blur(*camera->target, 1);
}

// ---- outlines ---------------------------------------------------------------------------------------
void OutlinePostEffect::OnEnable() {
    camera->onDrawn.Add(this, [this](Painter& painter) {
        if (!mask)
            return;
        Paint paint;
        paint.material = maskMaterial.get();
        auto size = camera->PixelSize();
        painter.Image(*mask->sprite, {0, 0, size.x, size.y}, paint);
    });
}

// Draws the silhouette, widens it, blurs it and then erases the unmoved shape from the middle. The
// blur has to come before the erasing, so that the rim is soft outside but ends sharply at the
// object.
void OutlineCamera::Regenerate() {
    auto* graphics = world().FindService<Graphics>();
    if (!graphics)
        return;
    if (!targetTexture || Vec2(targetTexture->width, targetTexture->height) != CameraUtils::GetGameSize(world()))
        postEffect->mask = targetTexture = MakeScreenTarget(world());

    Borrowed before(*camera);
    bool shown = postEffect->Enabled();
    // Disabling it takes its handler off onDrawn; otherwise the mask would be painted into the
    // very target that is being renewed.
    postEffect->SetEnabled(false);
    camera->replacement = Silhouette(color);
    camera->background = Color{0, 0, 0, 0};
    camera->clear = ClearMode::Color;
    camera->Render(*targetTexture);
    // From here on the passes add to the first one instead of wiping it.
    camera->clear = ClearMode::Nothing;
    if (displacement > 0)  // the silhouette, moved to eight sides
        for (int i = 0; i < 8; ++i) {
            // Steps of 45 degrees. Turning them with the camera keeps the shifts in its picture
            // plane, so the rim is equally wide whichever way it looks.
            float angle = float(i) * 0.785398f;
            Vec3 aside = camera->object().WorldRotation() * Vec3(std::cos(angle), std::sin(angle), 0);
            camera->warp = glm::translate(Mat4(1), aside * displacement);
            camera->Render(*targetTexture);
        }
    graphics->Blur(*targetTexture, 1);
    // Takes back the last shift, so that the erasing pass covers the object's true place.
    camera->warp = Mat4(1);
    camera->replacement = Silhouette({}, BlendMode::Erase);  // only the rim stays
    camera->Render(*targetTexture);
    postEffect->SetEnabled(shown);
}

void OutlinedObject::OnEnable() {
    auto* shown = world().scenes.Create("Outline");
    shown->layer = layer;
    copy = shown->AddComponent<MeshRenderer>();
    // Called at once so that the copy has its mesh, material and place before the first late
    // update.
    OnLateUpdate();
}

void OutlinedObject::OnLateUpdate() {
    // The copy is a scene object of its own and can be gone before this component is.
    if (!copy)
        return;
    copy->mesh = mesh->mesh;
    copy->sprite = mesh->sprite;
    copy->material = material;
    copy->object().SetWorldPosition(object().WorldPosition() + Vec3(0, 0, 10));
    copy->object().SetWorldRotation(object().WorldRotation());
}

// ---- a material for the whole picture --------------------------------------------------------------------
void StaticDOF::OnEnable() {
    camera->onDrawn.Add(this, [this](Painter& painter) {
        if (!picture || isTaking)
            return;
        Paint paint;
        paint.material = material.get();
        auto size = camera->PixelSize();
        painter.Image(*picture->sprite, {0, 0, size.x, size.y}, paint);
    });
}

void StaticDOF::OnLateUpdate() {
    // Made anew when the game's size changes, and tried again each frame while there is none.
    if (!picture || Vec2(picture->width, picture->height) != CameraUtils::GetGameSize(world()))
        picture = MakeScreenTarget(world());
    if (!picture)
        return;
    // Keeps the onDrawn handler from painting the previous picture into the new one.
    isTaking = true;
    camera->Render(*picture);
    isTaking = false;
}

// ---- darkening --------------------------------------------------------------------------------------
void DarkeningPostEffect::Init() {
    // Makes the target once; UpdateDarkeningMask calls this again, which matters only if no target
    // could be made before.
    if (rt)
        return;
    BuildUp();
    rt = MakeScreenTarget(world());
}

void DarkeningPostEffect::OnUpdate() {
    constexpr int f11 = 0x40000044;
    auto* input = world().FindService<Input>();
    if (input && input->KeyDown(f11))
        UpdateDarkeningMask();
}

void DarkeningPostEffect::UpdateDarkeningMask() {
    Init();
    if (!rt)
        return;
    Borrowed before(*camera);
    camera->background = Color{0, 0, 0, 1};
    camera->clear = ClearMode::Color;
    camera->replacement = Silhouette({});
    // The mask 1u << 8 has only the bit of layer 8 set, so other layers leave the black background
    // untouched.
    camera->Render(*rt, 1u << notDarkenedLayer);
}

}
