#include "windows/WaitingWindow.h"
#include "engine/anim/Tween.h"

namespace Bramblewick {

using namespace Engine;

void WaitingWindow::OnAwake() {
    WindowBehaviour::OnAwake();
    CanEscape = false;
}

void WaitingWindow::Initialize(const std::any& data) {
    WindowBehaviour::Initialize(data);
    auto* action = std::any_cast<Data>(&data);
    onShowAction = action ? *action : Data();
    isWaiting = true;
    ++opening;
    textField->SetActive(false);
}

// It is shown again when a window over it has closed; the work has begun by then.
void WaitingWindow::Showed() {
    WindowBehaviour::Showed();
    StopRoutine(textAppearProcess);
    textAppearProcess = StartRoutine(ShowText());
    // Unlike a routine this also runs when another window covers this one: the wait would never end otherwise.
    if (auto action = onShowAction.Take())
        Tween::Wait(this, 0.1f).RealTime().OnComplete(this, [this, action] { Work(action); });
}

Routine WaitingWindow::ShowText() {
    co_await RealSeconds{float(textAppearSecondsDelay)};
    textField->SetActive(true);
}

void WaitingWindow::Work(const Data& action) {
    // Submitted, not closed: that also holds while the window moves or is covered.
    action(Callback<>(this, [this, mine = opening] {
        if (mine == opening && std::exchange(isWaiting, false))
            Submit();
    }));
}

void WaitingWindow::Closed() {
    StopRoutine(textAppearProcess);
    isWaiting = false;
    WindowBehaviour::Closed();
}

}
