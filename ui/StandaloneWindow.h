#pragma once
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// A window that may open before the game has started: it fades in over all of the scene, outside of any queue.
class StandaloneWindow : public BaseBehaviour {
public:
    std::function<void()> OnShow, OnHide;  // at the beginning of the fade
    virtual void Init();
    virtual void Show();
    virtual void Hide();
    COMPONENT(StandaloneWindow, BaseBehaviour)
protected:
    Engine::Self<Engine::CanvasGroup> canvasGroup{this};
};

// templates/NAME.json, built in; nullptr with a warning when it isn't there or has no such component.
StandaloneWindow* ShowStandaloneWindow(Engine::World& world, const std::string& name);

class NoInternetStandaloneWindow : public StandaloneWindow {
public:
    Engine::Event<> OnSubmitClicked;
    void Init() override;
    COMPONENT(NoInternetStandaloneWindow, StandaloneWindow)
private:
    Engine::Child<Engine::Button> submitButton{this, "SubmitButton"};
};

class InsufficientSpaceStandaloneWindow : public StandaloneWindow {
public:
    void Init() override;
    COMPONENT(InsufficientSpaceStandaloneWindow, StandaloneWindow)
private:
    Engine::Child<Engine::Button> okButton{this, "OkButton"};
};

}
