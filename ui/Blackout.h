#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

class Blur;

// Darkness between the game and its windows. It covers the whole screen and tells of taps beside the windows.
class Blackout : public BaseBehaviour, public Engine::IPointerClick {
public:
    Engine::Event<> OnClicked;
    bool IsClear = false;  // unseen, but it still takes the taps
    void Show(float fadeDuration);
    void Hide(float fadeDuration);
    void UpdateState();  // after IsClear was set
    void OnPointerClick(Engine::PointerEvent&) override { OnClicked(); }
    COMPONENT(Blackout, BaseBehaviour, Engine::IPointerClick)
    REFLECT(canvasGroup, blur)
protected:
    void OnAwake() override;

private:
    void Fade(float alpha, float seconds);
    Engine::Link<Engine::CanvasGroup> canvasGroup{this};
    Engine::Link<Blur> blur{this};
    Engine::Tween tweener;
};

}
