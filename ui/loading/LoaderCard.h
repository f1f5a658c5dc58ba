#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"

namespace Bramblewick {

// A picture card to play with: it can be pushed and thrown, and hops at a tap. Places are screen pixels from the
// bottom left. Once it has left the screen it says so and shrinks away.
class LoaderCard : public Engine::Component,
                   public Engine::IBeginDrag,
                   public Engine::IDrag,
                   public Engine::IEndDrag,
                   public Engine::IPointerClick {
public:
    Engine::Event<LoaderCard&> OnHide;
    Engine::Event<> OnInteractionStarted;  // at each move and tap of a finger
    int SpriteIndex = 0;

    void FlyIn(int spriteIndex, const Engine::SpriteRef& sprite, Engine::Vec2 start, Engine::Vec2 end);
    void FlyOut(Engine::Vec2 end);  // fingers can't catch it any more
    Engine::Vec2 ScreenPosition() const { return currentScreenPosition; }

    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnDrag(Engine::PointerEvent& event) override;
    void OnEndDrag(Engine::PointerEvent& event) override;
    void OnPointerClick(Engine::PointerEvent& event) override;
    COMPONENT(LoaderCard, Engine::Component, Engine::IBeginDrag, Engine::IDrag, Engine::IEndDrag, Engine::IPointerClick)
    REFLECT(image, inertiaFadeSpeed)
protected:
    void OnFixedUpdate() override;

private:
    void SetScreenPosition(Engine::Vec2 position);
    Engine::Tween MoveTo(Engine::Vec2 end, float seconds);
    void Stop();

    Engine::Link<Engine::Image> image{this};
    float inertiaFadeSpeed = 1;        // share of a throw lost in a second
    float inertiaFactor = 0;           // what is left of the throw, 0..1
    Engine::Vec2 inertiaDirection{0};  // pixels a second
    Engine::Vec2 currentScreenPosition{0};
    Engine::Vec2 dragDiff{0};  // from the finger to the card's middle
    struct Sample {
        Engine::Vec2 position{0};
        double time = 0;
    } last, beforeLast;           // of the finger
    bool canBeDestroyed = false;  // it has been on the screen
    bool isDragging = false, isHiding = false;
    Engine::Tween motion;
};

}
