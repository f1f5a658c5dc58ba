#pragma once
#include "ui/DialogManager.h"
#include "ui/Window.h"

namespace Bramblewick {

// One showing of the darkness, with the windows over it: only the newest is seen, and the one below comes
// back when it closes. Everything goes one step a frame.
class Dialog : public Engine::Object {
public:
    Dialog(DialogManager& stage, bool clear) : manager(&stage), isClear(clear) {}

    void AddWindow(const std::string& name, WindowOptions options);  // at once, and covers the one in view
    void Start(bool dark = false);                                   // the screen is already, and would flash
    void Update();                                                   // each frame while it is active
    void Finish();  // all windows are gone, or the scene goes; runs none of their callbacks
    void OnBlackOutClicked();

    bool Active() const { return started && !windows.empty(); }
    bool IsAdditionForbidden(const std::string& name) const;  // it has that window already
    bool IsWindowInProcess() const;                           // one is moving or being made
    bool IsModal() const { return isModal; }                  // one is in view, or was and is only covered

private:
    bool IsPaused() const;
    void ShowWindows();
    bool Step(Window& window);  // false: the rest waits for the next frame
    void ShowCoveredWindow();
    void RemoveClosed();
    void HoldFingers();

    const Engine::Ptr<DialogManager> manager;
    const bool isClear;                            // without darkness, as its first window wants it
    std::vector<std::unique_ptr<Window>> windows;  // oldest first
    bool started = false, isModal = false, holdsFingers = false;
};

}
