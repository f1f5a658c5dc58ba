#pragma once
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

// Stands while an answer is on its way. Its data is the work, which is given the call that ends the wait; that one may
// come at any time, and counts once:
//     uiManager->ShowDialogWindow("WaitingWindow",
//         {.Data = WaitingWindow::Data{this, [this](Callback<> done) { Buy(done); }}}, TargetDialog::CURRENT);
class WaitingWindow : public WindowBehaviour {
public:
    using Data = Callback<Callback<>>;
    void Initialize(const std::any& data) override;
    void Showed() override;
    void Closed() override;
    COMPONENT(WaitingWindow, WindowBehaviour)
    REFLECT(textField, textAppearSecondsDelay)
protected:
    void OnAwake() override;

private:
    Engine::Routine ShowText();
    void Work(const Data& action);

    Engine::Link<Engine::SceneObject> textField{this};
    int textAppearSecondsDelay = 3;
    Data onShowAction;
    bool isWaiting = false;
    int opening = 0;
    Engine::RoutineHandle textAppearProcess;
};

}
