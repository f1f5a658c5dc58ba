#pragma once
#include "engine/assets/Assets.h"
#include "ui/WindowBehaviour.h"
#include "ui/WindowOptions.h"

namespace Bramblewick {

enum class WindowState {
    CORRUPTED,     // it can't be shown, and its callbacks have run
    ADDED,         // asked for
    INSTANTIATED,  // its object is there
    INITIALIZED,   // and has its data
    SHOWING,
    SHOWED,
    HIDING,  // another window comes, and isn't in view yet
    HIDDEN,  // or goes, while that one comes
    CLOSING,
    CLOSED
};

// One opening of a window inside a dialog: what was asked, how far it is, and the behaviour that carries it
// out.
class Window : public Engine::Object {
public:
    Window(std::string name, WindowOptions options) : Name(std::move(name)), Options(std::move(options)) {}

    const std::string Name;
    const WindowOptions Options;
    Engine::Ptr<WindowBehaviour> Behaviour;  // from INITIALIZED on
    bool Taken = false;                      // it had one, even if that was destroyed since

    WindowState State() const { return state; }
    void SetState(WindowState value);  // and does what belongs to entering it
    bool IsInTransition() const;       // neither at rest nor gone
    bool IsSeen() const;               // on the screen, or about to be
    // Nobody waits for a picture in the middle of an animation: they are decoded in the background first.
    bool PicturesAreReady();
    void ClickBlackout() { Cancel(); }
    void Fail();   // it can't be shown or go on; its asker hears of a cancel
    void Clear();  // hears no more of its behaviour

private:
    void Showed();
    void Rest();
    void Submit() { Close(Options.OnSubmitCallback); }
    void Cancel() { Close(Options.OnCancelCallback); }
    void Close(const Callback<>& why);
    void Closed();
    void Corrupted();
    void AddEventActions();

    WindowState state = WindowState::ADDED;
    std::vector<std::string> pictures;
    Engine::Assets::Loan loan;
    std::optional<double> picturesAskedAt;       // in real seconds
    const Callback<>* closeWhenStill = nullptr;  // asked to close while it moved
};

}
