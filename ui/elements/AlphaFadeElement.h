#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

struct UiElement {
    virtual void Show(bool instantly) = 0;
    virtual void Hide(bool instantly) = 0;

protected:
    ~UiElement() = default;
};

// Fades in and out. It takes touches from the end of its fade in to the end of its fade out.
class AlphaFadeElement : public BaseBehaviour, public UiElement {
public:
    float animationLength = 0.5f;  // seconds
    void Show(bool instantly) override { Fade(true, instantly); }
    void Hide(bool instantly) override { Fade(false, instantly); }
    COMPONENT(AlphaFadeElement, BaseBehaviour, UiElement)
    REFLECT(animationLength)
private:
    void Fade(bool shown, bool instantly);
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Tween fade;
};

}
