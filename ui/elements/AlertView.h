#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/Callback.h"

namespace Bramblewick {

// A question with two buttons outside of the queue of windows. Either closes it.
class AlertView : public Engine::Component {
public:
    void Init(const std::string& text, Callback<> submit, Callback<> decline);
    void Show() { object().SetActive(true); }
    void Hide() { object().SetActive(false); }
    COMPONENT(AlertView, Engine::Component)
    REFLECT(text, submitButton, declineButton)
protected:
    void OnAwake() override;

private:
    void Answer(const Callback<>& clicked);
    Callback<> SubmitClicked, DeclineClicked;
    Engine::Link<Engine::Text> text{this};
    Engine::Link<Engine::Button> submitButton{this}, declineButton{this};
};

}
