#include "windows/WaitingWindow.h"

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
    if (auto action = onShowAction.Take())
        StartRoutine(Work(std::move(action)));
}

// Both in real time: a purchase may begin in a paused level.
Routine WaitingWindow::ShowText() {
    co_await RealSeconds{float(textAppearSecondsDelay)};
    textField->SetActive(true);
}

Routine WaitingWindow::Work(Data action) {
    co_await RealSeconds{0.1f};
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
