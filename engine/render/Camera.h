#pragma once
#include "engine/base/Event.h"
#include "engine/render/Material.h"
#include "engine/render/RenderTarget.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

class Painter;

struct Ray {
    Vec3 origin{0, 0, 0}, direction{0, 0, 1};
    Vec3 At(float distance) const { return origin + direction * distance; }
    bool MeetsPlaneY(float height, Vec3& point) const;  // the horizontal plane; false when it never does
};

enum class ClearMode : std::uint8_t { Color, Depth, Nothing };
ENUM(ClearMode, Color, Depth, Nothing)

// Looks along its object's z axis, with x to the right and y up: what has a greater z is further away.
class Camera : public Component {
public:
    bool orthographic = true;
    float orthographicSize = 5;  // half the height that is seen
    float fieldOfView = 30;      // vertical, in degrees
    float nearClip = 0.3f, farClip = 1000;
    float depth = 0;                         // cameras draw in this order
    std::uint32_t cullingMask = 0xFFFFFFFF;  // bits of the layers that are seen
    std::uint32_t restingLayers = 0;         // of these, those that aren't drawn now: something else stands in for them
    std::uint32_t fadingLayers = 0;          // drawn besides in the window, as strongly as `fading` says
    float fading = 0;                        // 1: as all else; 0: not at all
    ClearMode clear = ClearMode::Color;
    Color background{0, 0, 0, 0};
    std::shared_ptr<RenderTarget> target;  // none: the window
    MaterialPtr replacement;  // for all that is seen, in place of its own: silhouettes in the material's colour
    Mat4 warp{1};             // moves all that is seen, before it is: shadows are laid flat by it
    Event<Painter&> onDrawn;  // over its picture, in pixels from the bottom left

    static Camera* Main(World& world);
    bool Sees(const SceneObject& object) const { return cullingMask >> object.layer & 1; }

    // Screen points are pixels from the bottom left with the distance in front of the camera as z;
    // viewport points the same from 0 to 1.
    Vec3 WorldToScreen(Vec3 world) const;
    Vec3 WorldToViewport(Vec3 world) const;
    Vec3 ScreenToWorld(Vec3 screen) const;
    Vec3 ViewportToWorld(Vec3 viewport) const;
    Ray ScreenToRay(Vec2 screen) const;
    Vec2 PixelSize() const;  // of its target, or of the window
    float Aspect() const;
    Mat4 ViewMatrix() const;
    Mat4 ProjectionMatrix() const;

    // Draws now, apart from the frame: photographs, blurred backgrounds. Without a picture: nothing, false.
    bool Render(RenderTarget& into, std::uint32_t mask = 0);  // mask 0: its own

    COMPONENT(Camera, Component)
    REFLECT(orthographic, orthographicSize, fieldOfView, nearClip, farClip, depth, cullingMask, fadingLayers, clear,
        background)
protected:
    void OnEnable() override;
    void OnDisable() override;
};

// The rotation whose z axis is that direction.
Quat LookRotation(Vec3 forward, Vec3 up = {0, 1, 0});

}
