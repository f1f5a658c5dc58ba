/*
 * Fades a CanvasGroup to fully shown or hidden. A new fade kills the running one and starts from
 * the alpha reached so far.
 */
#include "ui/elements/AlphaFadeElement.h"

namespace Bramblewick {

void AlphaFadeElement::Fade(bool shown, bool instantly) {
    auto finish = [this, shown] {
        canvasGroup->alpha = shown;
        canvasGroup->interactable = shown;
        canvasGroup->blocksRaycasts = shown;
    };
    fade.Kill();
    if (instantly)
        return finish();
    fade = Engine::Tween::To(canvasGroup.get(), canvasGroup->alpha, shown, animationLength).RealTime();
    fade.OnComplete(this, finish);
}

}
