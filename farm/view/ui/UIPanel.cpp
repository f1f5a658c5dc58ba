#include "farm/view/ui/UIPanel.h"

namespace Bramblewick::Farm::UI {

void UIPanel::Fade(bool shown) {
    SetInteractable(shown);
    SetBlocksRaycasts(shown);
    fade.Kill();
    fade = Engine::Tween::To(canvasGroup.get(), canvasGroup->alpha, shown ? 1.0f : 0.0f, 0.3f);
}

}
