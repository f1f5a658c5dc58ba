#pragma once
#include "engine/anim/Tween.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Farm::UI {

// A speech bubble of one animal's own: a label (AddLabel) over its head, as large at any zoom.
class AnimalDialog : public BaseBehaviour {
public:
    void Activate(float lift);                          // units over the animal; hidden until something is said
    void Show(const std::string& message, float time);  // seconds; 0: until Hide
    void Hide();
    void SetActive(bool active) { object().SetActive(active); }
    COMPONENT(AnimalDialog, BaseBehaviour)
    REFLECT(text)
private:
    Engine::Link<Engine::Text> text{this};
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
    Engine::Tween activeSequence;
};

}
