#include "ui/Dialog.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Check.h"
#include "ui/PauseCover.h"

namespace Bramblewick {

using namespace Engine;
using enum WindowState;

void Dialog::AddWindow(const std::string& name, WindowOptions options) {
    windows.push_back(world().Make<Window>(name, std::move(options)));
    if (auto& blackout = manager->GetBlackout(); started && blackout.IsClear) {  // the one that wanted it so gives way
        blackout.IsClear = false;
        blackout.UpdateState();
        blackout.Show(0.2f);
    }
    ShowWindows();
}

bool Dialog::IsPaused() const {
    auto* pause = world().scenes.FindComponent<PauseCover>();
    return pause && pause->IsPauseActive();
}

void Dialog::Start(bool dark) {
    started = true;
    auto& blackout = manager->GetBlackout();
    blackout.IsClear = isClear;
    blackout.UpdateState();
    blackout.OnClicked.Add(this, [this] { OnBlackOutClicked(); });
    blackout.Show(dark || IsPaused() ? 0 : 0.5f);
    ShowWindows();
}

void Dialog::ShowWindows() {
    if (!started)
        return;
    for (std::size_t i = 0; i < windows.size(); ++i) {
        auto& window = *windows[i];
        if (window.State() == SHOWED)
            window.SetState(HIDING);
        if (window.State() != ADDED)
            continue;
        try {
            manager->GetCachingUiHub().LoadWindow(window.Name);
            window.SetState(INSTANTIATED);
        } catch (...) {  // who asked must hear that nothing comes
            world().journal.Exception(("window " + window.Name).c_str(), std::current_exception());
            window.Fail();
        }
    }
    HoldFingers();
}

// A window that waits for the next one still stands there, with all its buttons.
void Dialog::HoldFingers() {
    const bool holds = std::ranges::any_of(windows, [](auto& window) { return window->State() == HIDING; });
    if (manager && std::exchange(holdsFingers, holds) != holds)
        holds ? manager->Show() : manager->Hide();
}

void Dialog::Finish() {
    if (!std::exchange(started, false))
        return;
    isModal = false;
    if (auto* scene = manager.get()) {
        scene->GetBlackout().OnClicked.Remove(this);
        scene->GetBlackout().Hide(IsPaused() ? 0 : 0.2f);
    }
    for (auto& window : windows)
        window->Clear();
    windows.clear();
    HoldFingers();
}

void Dialog::OnBlackOutClicked() {
    for (std::size_t i = 0; i < windows.size(); ++i)
        if (windows[i]->State() == SHOWED && windows[i]->Options.CloseOnClick)
            windows[i]->ClickBlackout();
}

// ---- each frame ----
void Dialog::Update() {
    // Callbacks inside may add windows.
    for (std::size_t i = 0; i < windows.size(); ++i) {
        auto& window = *windows[i];
        try {
            if (!Step(window))
                return;
        } catch (...) {  // a window that can't go on must not hold up the others
            world().journal.Exception(("window " + window.Name).c_str(), std::current_exception());
            window.Fail();
        }
    }
    ShowCoveredWindow();
    RemoveClosed();
    HoldFingers();
    if (windows.empty())
        Finish();
}

bool Dialog::Step(Window& window) {
    bool isLost = window.Taken && !window.Behaviour;  // somebody destroyed its object
    if (isLost && window.State() != CLOSED)
        window.Fail();
    switch (window.State()) {
    case INSTANTIATED: {
        auto* behaviour = manager->GetCachingUiHub().Show<WindowBehaviour>(window.Name);
        if (!behaviour) {
            window.SetState(CLOSED);
            return false;
        }
        window.Behaviour = behaviour;
        window.Taken = true;
        behaviour->object().SetParent(&manager->InitializeHub());
        window.SetState(INITIALIZED);
        break;
    }
    case INITIALIZED:
        if (!window.PicturesAreReady())
            break;
        window.Behaviour->object().SetParent(&manager->Hub());
        window.SetState(SHOWING);
        break;
    case SHOWED: isModal = true; break;
    case HIDING:
        if (auto& next = *windows.back(); &next == &window)
            window.SetState(SHOWED);  // that one couldn't come
        else if (next.State() == SHOWING || next.State() == SHOWED)
            window.SetState(HIDDEN);
        break;
    case CORRUPTED: window.SetState(CLOSED); break;
    default: break;
    }
    if (window.State() == CLOSED && std::ranges::none_of(windows, [](auto& w) { return w->State() == SHOWED; }))
        isModal = false;
    return true;
}

// The newest covered window comes back as soon as nothing lies over it any more.
void Dialog::ShowCoveredWindow() {
    Window* covered = nullptr;
    for (auto& window : windows) {
        if (window->IsSeen())
            return;
        if (window->State() == HIDDEN)
            covered = window.get();
    }
    if (!covered)
        return;
    covered->SetState(SHOWING);
    covered->Behaviour->object().SetSiblingIndex(0);  // behind the one that goes
}

void Dialog::RemoveClosed() {
    for (auto& window : windows)
        if (window->State() == CLOSED && window->Behaviour)
            manager->GetCachingUiHub().Hide(window->Name);
    std::erase_if(windows, [](auto& window) { return window->State() == CLOSED; });
}

// ---- questions ----
bool Dialog::IsAdditionForbidden(const std::string& name) const {
    return !manager->GetCachingUiHub().IsAvailableForShowing(name) ||
        std::ranges::any_of(windows, [&](auto& window) { return window->Name == name; });  // asked for in this frame
}

bool Dialog::IsWindowInProcess() const {
    return std::ranges::any_of(windows, [](auto& window) { return window->IsInTransition(); });
}

}
