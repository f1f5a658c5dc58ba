#include "ui/elements/UIToggle.h"

namespace Bramblewick {

using namespace Engine;

void UIToggle::SetIsOn(bool value) {
    isOn = value;
    UpdateView(false);
}

void UIToggle::Toggle() {
    isOn = !isOn;
    UpdateView(true);
    OnStateChanged(isOn);
}

void UIToggle::OnPointerClick(PointerEvent&) {
    if (CanvasGroup::Interactable(object()))
        Toggle();
}

void UIToggle::UpdateView(bool) {
    if (onObject)
        onObject->SetActive(isOn);
    if (offObject)
        offObject->SetActive(!isOn);
}

void UISwitcher::UpdateView(bool withAnimation) {
    UIToggle::UpdateView(withAnimation);
    // By their sizes, not their laid out rectangles: it may be set before it is first seen.
    auto& knob = *sliderObj->rect();
    float half = knob.sizeDelta.x / 2;
    Vec2 place(IsOn() ? sliderBase->rect()->sizeDelta.x - half : half, knob.anchoredPosition.y);
    slide.Kill();
    if (withAnimation)
        slide = Tween::AnchoredMove(*sliderObj, place, animationTime).RealTime();
    else
        knob.anchoredPosition = place;
}

}
