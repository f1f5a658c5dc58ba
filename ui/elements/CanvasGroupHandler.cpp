#include "ui/elements/CanvasGroupHandler.h"
#include <algorithm>

namespace Bramblewick {

using namespace Engine;

static bool Has(const CanvasGroupHandler::Settings& settings, CanvasGroupHandler::Setting one) {
    return std::ranges::find(settings, one) != settings.end();
}

CanvasGroup& CanvasGroupHandler::Group() {
    if (!canvasGroup)
        canvasGroup = GetComponent<CanvasGroup>();
    if (!canvasGroup)
        canvasGroup = object().AddComponent<CanvasGroup>();
    return *canvasGroup;
}

void CanvasGroupHandler::Show(float time, const Settings& settings, Callback onComplete) {
    auto complete = [this, interactable = Has(settings, Setting::Interactable),
                        raycast = Has(settings, Setting::Raycast), onComplete = std::move(onComplete)] {
        if (interactable)
            ChangeInteractable(true);
        if (raycast)
            ChangeRaycast(true);
        if (onComplete)
            onComplete();
    };
    if (!Has(settings, Setting::Alpha))
        complete();
    else if (Has(settings, Setting::Instantly))
        ChangeAlphaInstantly(1, complete);
    else
        ChangeAlpha(1, time, complete);
}

void CanvasGroupHandler::Hide(float time, const Settings& settings, Callback onComplete) {
    bool fades = Has(settings, Setting::Alpha);
    if (fades && Has(settings, Setting::Instantly))
        ChangeAlphaInstantly(0, onComplete);
    else if (fades)
        ChangeAlpha(0, time, onComplete);
    if (Has(settings, Setting::Interactable))
        ChangeInteractable(false);
    if (Has(settings, Setting::Raycast))
        ChangeRaycast(false);
    if (!fades && onComplete)
        onComplete();
}

void CanvasGroupHandler::ChangeAlphaInstantly(float value, const Callback& onComplete) {
    fade.Kill();
    Group().alpha = value;
    if (onComplete)
        onComplete();
}

void CanvasGroupHandler::ChangeAlpha(float value, float time, Callback onComplete) {
    if (Group().alpha == value)
        return ChangeAlphaInstantly(value, onComplete);
    fade.Kill();
    fade = Tween::To(&Group(), Group().alpha, value, time);
    if (onComplete)
        fade.OnComplete(this, std::move(onComplete));
}

}
