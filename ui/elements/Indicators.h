#pragma once
#include "engine/ui/Widgets.h"

// What marks a picture or a button.
namespace Bramblewick {

// A number on a corner; hidden at 0.
class NotificationIndicator : public Engine::Component {
public:
    void SetNumber(int number);
    void Show(bool shown) { object().SetActive(shown); }
    COMPONENT(NotificationIndicator, Engine::Component)
    REFLECT(text, changeText)
private:
    Engine::Link<Engine::Text> text{this};
    bool changeText = true;
};

// Takes the colour out of the picture beside it.
class Grayscale : public Engine::Component {
public:
    void SetGrayscale(bool isActive) {
        if (IsActiveAndEnabled())
            graphic->saturation = isActive ? 0 : 1;
    }
    COMPONENT(Grayscale, Engine::Component)
private:
    Engine::Self<Engine::Graphic> graphic{this};
};

// Darkens the picture beside it; animators move `value` from 0 to 1.
class UILightout : public Engine::Component {
public:
    float value = 0;
    COMPONENT(UILightout, Engine::Component)
    REFLECT(value)
protected:
    void OnAwake() override { own = image->color; }
    void OnLateUpdate() override {
        float light = 1 - value;
        image->color = own * Engine::Color{light, light, light, 1};
    }

private:
    Engine::Self<Engine::Image> image{this};
    Engine::Color own;
};

// An input field that tells of the first touch: lists scroll it into view then.
class FocusableInputField : public Engine::InputField, public Engine::IPointerDown {
public:
    Engine::Event<> onPointerDown;
    void OnPointerDown(Engine::PointerEvent&) override {
        Focus();
        onPointerDown();
    }
    void Shake();  // that won't do
    COMPONENT(FocusableInputField, Engine::InputField, Engine::IPointerDown)
protected:
    void OnAwake() override;
};

}
