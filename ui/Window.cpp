#include "ui/Window.h"
#include "engine/assets/Assets.h"
#include "ui/PicturesAhead.h"

namespace Bramblewick {

using enum WindowState;

bool Window::IsInTransition() const { return state != SHOWED && state != HIDDEN && state != CLOSED; }

bool Window::IsSeen() const {
    return state == ADDED || state == INSTANTIATED || state == INITIALIZED || state == SHOWING || state == SHOWED ||
        state == HIDING;
}

void Window::SetState(WindowState value) {
    state = value;
    if (value == INITIALIZED) {
        AddEventActions();
        Behaviour->Initialize(Options.Data);
    } else if (value == SHOWING)
        Behaviour->Show();
    else if (value == HIDDEN)
        Behaviour->Hide({this, [this] { Rest(); }});
}

bool Window::PicturesAreReady() {
    constexpr double patience = 2;  // seconds; after that it comes as it is
    auto* assets = world().FindService<Engine::Assets>();
    if (!assets || !assets->decodeWhenFound)
        return true;
    double now = world().scheduler.RealNow();
    if (!picturesAskedAt) {
        picturesAskedAt = now;
        auto names = PicturesBelow(Behaviour->object());
        pictures.assign(names.begin(), names.end());
        loan = assets->Borrow(pictures);
    }
    return !assets->Loading(pictures) || now > *picturesAskedAt + patience;
}

void Window::AddEventActions() {
    Behaviour->onShowed.Add(this, [this] { Showed(); });
    Behaviour->onClosed.Add(this, [this] { Closed(); });
    Behaviour->onEscape.Add(this, [this] { Cancel(); });
    Behaviour->onSubmit.Add(this, [this] { Submit(); });
    Behaviour->onCancel.Add(this, [this] { Cancel(); });
    Behaviour->onCorrupted.Add(this, [this] { Corrupted(); });
}

void Window::Clear() {
    if (!Behaviour)
        return;
    for (auto* event : {&Behaviour->onShowed, &Behaviour->onClosed, &Behaviour->onEscape, &Behaviour->onSubmit,
             &Behaviour->onCancel, &Behaviour->onCorrupted})
        event->Remove(this);
}

void Window::Showed() {
    state = SHOWED;
    Rest();
}

void Window::Rest() {
    if (closeWhenStill)
        Close(*std::exchange(closeWhenStill, nullptr));
}

// A behaviour that moves ignores a close. The record must not become CLOSING then, or the window would stay
// for good: what is asked while it moves is done when it has come or gone, and one that already closes needs nothing.
void Window::Close(const Callback<>& why) {
    if (state == CLOSING || state == CLOSED || state == CORRUPTED || !Behaviour)
        return;
    if (Behaviour->IsBusy()) {
        closeWhenStill = &why;
        return;
    }
    state = CLOSING;
    Behaviour->Close(why);
}

void Window::Closed() {
    state = CLOSED;
    Guard(world(), "a window's close callback", [this] { Options.OnCloseCallback(); });
    Clear();
}

// Only heard while the window gets its data.
void Window::Corrupted() {
    if (state == INSTANTIATED || state == INITIALIZED)
        Fail();
}

void Window::Fail() {
    state = CORRUPTED;
    Guard(world(), "a window's cancel callback", [this] { Options.OnCancelCallback(); });
    if (Behaviour)
        Behaviour->Corrupt();
    Guard(world(), "a window's close callback", [this] { Options.OnCloseCallback(); });
    Clear();
}

}
