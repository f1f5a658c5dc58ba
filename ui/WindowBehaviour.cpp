/*
 * Runs opening after opening of a window on one scene object. Initialize subscribes to the back
 * key and the marked buttons, Show and Hide move the window through its WindowAnimation, and Close
 * ends the opening by way of Closed and MakeWorkedOut, which drops what was subscribed. isActive
 * and isBusy together tell the states apart: both set means that it comes or closes, busy alone
 * that it gives way to another window. SetBusy matches each stage->Show with one stage->Hide, so a
 * path that ends a motion early has to reset it as well.
 */
#include "ui/WindowBehaviour.h"
#include "framework/core/Log.h"
#include "services/ButtonBackController.h"
#include "ui/DialogManager.h"

namespace Bramblewick {

using namespace Engine;

void WindowBehaviour::OnAwake() { windowAnimation = MakeWindowAnimation(animation, animated ? *animated : object()); }

void WindowBehaviour::OnUpdate() {
    if (isActive)
        UpdateMe();
}

void WindowBehaviour::OnDestroy() {
    MakeWorkedOut();
    if (isBusy)
        SetBusy(false);
}

// ---- an opening, step by step ----
void WindowBehaviour::Initialize(const std::any&) {
    object().SetActive(true);
    buttonBackController->EscapeActions.Add(this, [this] { Escape(); }, stage->IsAbove());
    Wire<SubmitButton>(&WindowBehaviour::Submit);
    Wire<CancelButton>(&WindowBehaviour::Cancel);
    isWorkedOut = false;
}

void WindowBehaviour::Show() {
    if (isBusy && isActive)  // it comes, or closes
        return;
    isActive = true;
    object().SetActive(false);  // its animators begin anew
    object().SetActive(true);
    object().SetSiblingIndex(-1);
    SetBusy(true);
    windowAnimation->Show([this] { Showed(); });
}

void WindowBehaviour::Showed() {
    SetBusy(false);
    onShowed();
}

void WindowBehaviour::Hide(const Callback<>& onHide) {
    isActive = false;
    SetBusy(true);
    windowAnimation->Hide([this, onHide] {
        SetBusy(false);
        object().SetActive(false);
        onHide();
    });
}

void WindowBehaviour::Close(const Callback<>& onClose) {
    if (isBusy)
        return;
    // Set before onClose runs, so that a Close called from inside it returns at once.
    SetBusy(true);
    Guard(world(), "closing a window", [&] { onClose(); });
    if (object().ActiveInHierarchy())
        windowAnimation->Hide([this] { Closed(); });
    else
        Closed();  // covered by another window: nothing to see
}

void WindowBehaviour::Closed() {
    isActive = false;
    SetBusy(false);
    // MakeWorkedOut empties onClosed, hence the copy. It is called last: a receiver that
    // initializes this same object again would otherwise lose its new subscriptions.
    auto closed = onClosed;
    MakeWorkedOut();
    closed();
}

void WindowBehaviour::Escape() {
    if (CanEscape && isActive && !stage->IsHeld())
        onEscape();
}

void WindowBehaviour::Corrupt() {
    isActive = false;
    if (isBusy)
        SetBusy(false);
    MakeWorkedOut();
}

void WindowBehaviour::MakeWorkedOut() {
    // True from the start, so a window destroyed before its first Initialize has nothing to undo,
    // and a second call does nothing.
    if (isWorkedOut)
        return;
    isWorkedOut = true;
    buttonBackController->EscapeActions.Remove(this);
    for (auto& [button, handler] : wired)
        if (button)
            button->onClick.Remove(handler);
    wired.clear();
    for (auto* event : {&onShowed, &onClosed, &onEscape, &onSubmit, &onCancel, &onCorrupted})
        event->Clear();
}

// ---- help ----
void WindowBehaviour::SetBusy(bool busy) {
    if (busy == isBusy) {
        Log::Info(busy ? "OverlapWindowObject already enable!" : "OverlapWindowObject already disable!");
        return;
    }
    isBusy = busy;
    if (busy)
        stage->Show();
    else
        stage->Hide();
}

template <class Marker> void WindowBehaviour::Wire(void (WindowBehaviour::*action)()) {
    for (auto* marker : object().GetComponentsInChildren<Marker>(true)) {
        auto* button = marker->template GetComponentInChildren<Button>();
        if (!button)
            continue;
        // The id lets MakeWorkedOut take off just this handler and leave the button's others in
        // place.
        int handler = button->onClick.Add(this, [this, action] { (this->*action)(); });
        wired.push_back({button, handler});
    }
}

}
