#include "ui/elements/CameraUtils.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include "engine/ui/Canvas.h"
#include "framework/core/Check.h"

namespace Bramblewick::CameraUtils {

using namespace Engine;

Vec2 GetGameSize(World& world) { return Screen::Of(world).Size(); }

float PXToDP(World& world, float pixels) { return pixels / (Screen::Of(world).dpi / 160); }

Canvas& MainCanvas(World& world) {
    auto* object = world.scenes.FindWithTag("MainCanvas");
    auto* canvas = object ? object->GetComponent<Canvas>() : nullptr;
    Check::NotNull(canvas, "There is no canvas tagged MainCanvas in this scene");
    return *canvas;
}

Vec2 GetCanvasPoint(World& world, Vec2 position, Canvas* canvas) {
    return Canvas::ToCanvas((canvas ? *canvas : MainCanvas(world)).object(), position);
}

Vec2 GetCanvasPoint(const SceneObject& invoker, Vec2 position) {
    Check::True(invoker.parent() && invoker.parent()->rect(), "{0} does not lie on a canvas", invoker.name);
    return Canvas::ToCanvas(*invoker.parent(), position);
}

Vec2 ScreenPoint(const SceneObject& object) {
    auto* camera = Canvas::Of(object) ? nullptr : Camera::Main(object.world());
    return Vec2(camera ? camera->WorldToScreen(object.WorldPosition()) : object.WorldPosition());
}

Vec2 BoundsToScreenSize(World& world, Vec3 min, Vec3 max) {
    auto* camera = Camera::Main(world);
    Check::NotNull(camera, "There is no main camera in this scene");
    auto at = [&](Vec3 corner) { return GetCanvasPoint(world, Vec2(camera->WorldToScreen(corner))); };
    auto a = at({min.x, max.y, max.z}), b = at({max.x, min.y, max.z});
    return {std::abs(b.x - a.x), std::abs(a.y - b.y)};
}

float GetMatchCellSize(World& world, Vec3 cellSize) {
    auto* camera = Camera::Main(world);
    Check::NotNull(camera, "There is no main camera in this scene");
    auto at = [&](Vec3 point) { return GetCanvasPoint(world, Vec2(camera->WorldToScreen(point))); };
    return glm::distance(at(cellSize), at(Vec3(0)));
}

bool IsVisible(const SceneObject& object) {
    if (!object.rect())
        return false;
    Rect screen{0, 0, GetGameSize(object.world()).x, GetGameSize(object.world()).y};
    auto& r = object.rect()->rect;
    for (Vec2 corner :
        {Vec2(r.x, r.y), Vec2(r.x, r.y + r.height), Vec2(r.x + r.width, r.y + r.height), Vec2(r.x + r.width, r.y)}) {
        auto at = Vec2(object.ToWorld(Vec3(corner, 0)));  // on a canvas these are pixels of the screen
        if (at.x >= 0 && at.y >= 0 && at.x <= screen.width && at.y <= screen.height)
            return true;
    }
    return false;
}

}
