/*
 * Fades a ring in after a wait and out at once. Hide clears willShow, which Appear reads only when
 * its wait is over.
 */
#include "ui/elements/AnimalSelectionIndicator.h"

namespace Bramblewick {

using namespace Engine;

void AnimalSelectionIndicator::Fade(float alpha) {
    fade.Kill();
    // Starts from the present alpha, so a Hide amid the fade in turns back without a jump.
    fade = Tween::To(image.get(), image->color.a, alpha, 0.5f);
}

void AnimalSelectionIndicator::Show(float timeout) {
    if (!object().ActiveSelf())
        return;
    fade.Kill();
    image->color.a = 0;
    StartRoutine(Appear(timeout));
    willShow = true;
}

Routine AnimalSelectionIndicator::Appear(float timeout) {
    co_await Seconds{timeout};
    if (willShow)
        Fade(1);
}

void AnimalSelectionIndicator::Hide() {
    if (!object().ActiveSelf())
        return;
    willShow = false;
    Fade(0);
}

}
