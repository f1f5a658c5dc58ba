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

// The letters beside it have this rim while the button that they stand on is off.
class RimWhenOff : public Engine::Component {
public:
    COMPONENT(RimWhenOff, Engine::Component)
    REFLECT(color)
protected:
    void OnAwake() override { button = object().GetComponentInParent<Engine::Button>(); }
    void OnLateUpdate() override { Show(button && !button->interactable); }
    void OnDisable() override { Show(false); }

private:
    void Show(bool off) {
        if (std::exchange(isOff, off) != off)
            std::swap(text->style.outlineColor, color);
    }
    Engine::Color color = Engine::Color::Parse("#8C4A24");  // while it is off: their own
    Engine::Self<Engine::Text> text{this};
    Engine::Ptr<Engine::Button> button;
    bool isOff = false;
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

// An input field for a name, which has no spaces. It tells of the first touch: lists scroll it into view then. What
// stands there is selected at first, and by Ctrl+A: the next letter takes its place.
class FocusableInputField : public Engine::InputField, public Engine::IPointerDown {
public:
    Engine::Event<> onPointerDown, onLeft;  // the second: nobody writes into it any more
    void Focus();
    void SelectAll(bool select) { allSelected = select && !text.empty(); }
    void Shake();              // that won't do
    std::string Name() const;  // what stands there; older names still have spaces
    void OnPointerDown(Engine::PointerEvent&) override;
    void OnText(const std::string& utf8) override;
    void OnKey(int key) override;
    void OnFocusLost() override;
    COMPONENT(FocusableInputField, Engine::InputField, Engine::IPointerDown)
    REFLECT_WITH(Engine::InputField, selection)
protected:
    void OnAwake() override;
    void OnUpdate() override;

private:
    Engine::Link<Engine::SceneObject> selection{this};  // lies behind the text
    bool allSelected = false;
};

}
