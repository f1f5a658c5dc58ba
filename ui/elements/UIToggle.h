#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Canvas.h"

namespace Bramblewick {

// Changes at a tap, and shows one of two objects.
class UIToggle : public Engine::Component, public Engine::IPointerClick {
public:
    Engine::Event<bool> OnStateChanged;  // by the player
    bool IsOn() const { return isOn; }
    void SetIsOn(bool value);  // at once, and without a word
    void Toggle();
    void OnPointerClick(Engine::PointerEvent&) override;
    COMPONENT(UIToggle, Engine::Component, Engine::IPointerClick)
    REFLECT(isOn, onObject, offObject)
protected:
    void OnAwake() override { UpdateView(false); }
    virtual void UpdateView(bool withAnimation);

private:
    bool isOn = false;
    Engine::Link<Engine::SceneObject> onObject{this}, offObject{this};
};

// The same with a knob that slides.
class UISwitcher : public UIToggle {
public:
    float animationTime = 0.2f;  // seconds
    COMPONENT(UISwitcher, UIToggle)
    REFLECT(animationTime, sliderBase, sliderObj)
protected:
    void UpdateView(bool withAnimation) override;

private:
    Engine::Link<Engine::SceneObject> sliderBase{this},
        sliderObj{this};  // the track; the knob, anchored to its left end
    Engine::Tween slide;
};

}
