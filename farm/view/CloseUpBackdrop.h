#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Farm {

// What lies behind an animal in its close-up: the farm, out of focus, in a warmer light. It hangs before the camera and
// comes into view as soon as that stands still; the farm itself isn't drawn meanwhile. What lies in front of it is on
// this object's layer.
class CloseUpBackdrop : public BaseBehaviour {
public:
    void TakePicture();  // just before Begin: it begins as the farm is now, whatever is hidden until then
    void Begin() { wanted = true; }
    void End() { wanted = false; }
    void Celebrate();  // rays and confetti: the animal has grown
    COMPONENT(CloseUpBackdrop, BaseBehaviour)
    REFLECT(sharp, blurred, light, celebration, distance, back, shrink, passes)
protected:
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    struct View {
        Engine::Vec3 from{0};
        Engine::Quat turn{1, 0, 0, 0};
        Engine::Vec2 size{0};
        bool operator==(const View&) const = default;
    };
    void Show();
    void Blur();
    Engine::Routine BlurAgain();
    void Focus(float seconds);  // below 0: back to the sharp farm
    void Drop();
    std::uint32_t Behind() const { return ~(1u << object().layer); }
    bool IsFarmSeen() const { return camera->cullingMask & Behind(); }  // else a window stands before its picture

    Engine::Parent<Engine::Camera> camera{this};
    Engine::Link<Engine::SpriteRenderer> sharp{this}, blurred{this};  // the first over the second
    Engine::Link<Engine::SceneObject> celebration{this};
    Engine::Link<Engine::SceneObject> light{this};  // between them
    float distance = 30;                            // from the camera
    float back = 14;  // units by which the farm is seen from farther away: houses and trees, not single pickets
    int shrink = 4, passes = 2;  // of the blur

    std::shared_ptr<Engine::RenderTarget> sharpPicture, blurredPicture;  // the second: while it is in view
    View last, taken;  // of the camera: a frame ago, and for the blurred picture
    float focus = 0;   // 0: the farm as it is; 1: only the animal is sharp
    bool wanted = false;
    Engine::RoutineHandle celebrating, renewal;
};

}
