#pragma once
#include "engine/anim/Tween.h"

namespace Bramblewick {

// How a window comes and goes. This one does it at once. All run on real time: windows open over a paused
// game.
class WindowAnimation : public Engine::Object {
public:
    virtual void Show(std::function<void()> onShow) { onShow(); }
    virtual void Hide(std::function<void()> onHide) { onHide(); }
};

// Grows from nothing, a little beyond its size, and settles; goes the same way.
class WindowAnimationScaleXY : public WindowAnimation {
public:
    explicit WindowAnimationScaleXY(Engine::SceneObject& object);
    void Show(std::function<void()> onShow) override;
    void Hide(std::function<void()> onHide) override;

private:
    void Animate(float swelling, float settling, Engine::Vec2 to, std::function<void()> onEnd);
    Engine::Ptr<Engine::SceneObject> animated;
    Engine::Vec3 startScale;
    Engine::Tween motion;
};

// Slides up from below the screen and down again.
class WindowAnimationBottomToTop : public WindowAnimation {
public:
    explicit WindowAnimationBottomToTop(Engine::SceneObject& object);
    void Show(std::function<void()> onShow) override;
    void Hide(std::function<void()> onHide) override;

private:
    void Animate(float toY, std::function<void()> onEnd);
    std::optional<float> Below() const;  // the screen's lower edge; none off a canvas
    Engine::Ptr<Engine::SceneObject> animated;
    Engine::Vec3 startPosition;
    Engine::Tween motion;
};

enum class WindowMotion : std::uint8_t { None, ScaleXY, BottomToTop };
ENUM(WindowMotion, None, ScaleXY, BottomToTop)
std::unique_ptr<WindowAnimation> MakeWindowAnimation(WindowMotion motion, Engine::SceneObject& object);

}
