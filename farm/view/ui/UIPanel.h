#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Farm::UI {

// A small panel that fades in and out. It takes touches as soon as it comes, and none as soon as it goes.
class UIPanel : public BaseBehaviour {
public:
    void Show() { Fade(true); }
    void Hide() { Fade(false); }
    void SetInteractable(bool value) { canvasGroup->interactable = value; }
    void SetBlocksRaycasts(bool value) { canvasGroup->blocksRaycasts = value; }
    COMPONENT(UIPanel, BaseBehaviour)
private:
    void Fade(bool shown);
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Tween fade;
};

}
