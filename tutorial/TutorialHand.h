#pragma once
#include "engine/anim/Tween.h"
#include "engine/render/Particles.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Tutorial {

// The hand that shows what to do: it comes, presses, moves and lets go, again and again. Its object is the
// fingertip.
class TutorialHand : public BaseBehaviour {
public:
    // points: below its parent; seconds: for the way; angle: of the hand, which comes from below at 0.
    void Play(std::vector<Engine::Vec2> points, float seconds, float angle = 0);
    void Stop();
    COMPONENT(TutorialHand, BaseBehaviour)
    REFLECT(picture, touch, trail, openSprite, pressedSprite)

private:
    void Press(bool down);
    Engine::Link<Engine::Image> picture{this}, touch{this};  // touch: the mark under the fingertip
    Engine::Link<Engine::TrailRenderer> trail{this};         // where it has been while pressed
    Engine::SpriteRef openSprite, pressedSprite;
    Engine::Tween motion;
};

}
