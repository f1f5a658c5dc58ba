/*
 * Moves a window in and out, by scale or from below, and calls back when the motion has ended.
 * MakeWindowAnimation picks the class. Each remembers the scale or position that its object has
 * when it is constructed, so it must be made while the object stands as it should at rest.
 */
#include "ui/WindowAnimation.h"
#include "engine/ui/Canvas.h"

namespace Bramblewick {

using namespace Engine;

std::unique_ptr<WindowAnimation> MakeWindowAnimation(WindowMotion motion, SceneObject& object) {
    switch (motion) {
    case WindowMotion::ScaleXY: return std::make_unique<WindowAnimationScaleXY>(object);
    case WindowMotion::BottomToTop: return std::make_unique<WindowAnimationBottomToTop>(object);
    case WindowMotion::None: break;
    }
    return std::make_unique<WindowAnimation>();
}

// ---- scale ----
WindowAnimationScaleXY::WindowAnimationScaleXY(SceneObject& object)
    : animated(&object), startScale(object.localScale()) {}

void WindowAnimationScaleXY::Show(std::function<void()> onShow) {
    // Only x and y start from nothing; z keeps its value throughout.
    animated->SetLocalScale({0, 0, startScale.z});
    Animate(0.25f, 0.15f, Vec2(startScale), std::move(onShow));
}

// The times of Show are swapped: a short swelling, then a longer shrinking to nothing.
void WindowAnimationScaleXY::Hide(std::function<void()> onHide) { Animate(0.15f, 0.25f, {0, 0}, std::move(onHide)); }

// Two steps in real time: from a startScale of 1, Show grows from 0 to 1.15 in 0.25 seconds and
// settles at 1 in 0.15.
void WindowAnimationScaleXY::Animate(float swelling, float settling, Vec2 to, std::function<void()> onEnd) {
    constexpr float swell = 1.15f;
    auto& object = *animated;
    motion.Kill();
    motion = Tween::Sequence(&object)
                 .Append(Tween::ScaleTo(object, startScale * Vec3(swell, swell, 1), swelling))
                 .Append(Tween::ScaleTo(object, Vec3(to, startScale.z), settling))
                 .RealTime()
                 .OnComplete(this, std::move(onEnd));
}

// ---- from below ----
WindowAnimationBottomToTop::WindowAnimationBottomToTop(SceneObject& object)
    : animated(&object), startPosition(object.localPosition()) {}

std::optional<float> WindowAnimationBottomToTop::Below() const {
    auto* canvas = Canvas::Of(*animated);
    if (!canvas)
        return {};
    // One canvas height down, as a local y: a canvas 1000 high gives -1000.
    return -canvas->Size().y;
}

void WindowAnimationBottomToTop::Show(std::function<void()> onShow) {
    auto below = Below();
    // With no canvas there is nothing to measure by, so the window stays in place and the callback
    // runs inside this call.
    if (!below)
        return onShow();
    animated->SetLocalPosition({startPosition.x, *below, startPosition.z});
    Animate(startPosition.y, std::move(onShow));
}

void WindowAnimationBottomToTop::Hide(std::function<void()> onHide) {
    auto below = Below();
    if (!below)
        return onHide();
    // Starts from wherever the window is now, so a Hide during Show turns back without a jump.
    Animate(*below, std::move(onHide));
}

void WindowAnimationBottomToTop::Animate(float toY, std::function<void()> onEnd) {
    motion.Kill();
    motion = Tween::LocalMoveY(*animated, toY, 0.4f).RealTime().OnComplete(this, std::move(onEnd));
}

}
