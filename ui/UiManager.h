#pragma once
#include "engine/base/Event.h"
#include "ui/WindowOptions.h"
#include <string>
#include <string_view>

namespace Bramblewick {

class PanelBehaviour;
struct PopupData;

// The door to the interface, wherever it is. A request never shows a window inside the call: it joins the
// dialog on screen or waits for its turn, if need be through a change of scene. Windows are listed with their
// templates in assets/resources/windows/*.json; how to write one: ui/README.md.
class UiManager {
public:
    // ---- windows ----
    Engine::Event<> onDialogShowingStarted;     // once for windows and messages that follow each other
    Engine::Event<> onAllDialogsClosed;         // and nobody waits
    Engine::Event<> onCovered;                  // a message, ABOVE or the device's own, comes over all windows
    virtual bool HasActiveDialogs() const = 0;  // one is open or waits; also a question of the device
    virtual bool CanCoverWindow() const = 0;    // nothing moves or waits: CURRENT is seen at once
    virtual void ShowDialogWindow(const std::string& name, WindowOptions options, TargetDialog target) = 0;
    virtual void ShowSystemWindow(WindowOptions options,
        TargetDialog target) = 0;           // Data: a SystemWindow::Data
    virtual void ShowExitGameWindow() = 0;  // not while a window or a lesson is open
    virtual void ShowNotEnoughResourceWindow(Callback<> onContinue, Callback<> onClose) = 0;
    virtual void ShowTextPopup(const PopupData& data) = 0;

    // ---- panels: named parts of the present scene's interface ----
    // As T; nullptr, with one line in the log, when there is none. Include ui/PanelBehaviour.h.
    template <class T> T* GetPanel(std::string_view name);
    virtual PanelBehaviour* FindPanel(std::string_view name) = 0;
    virtual void RegisterPanel(std::string_view name, PanelBehaviour& panel) = 0;

protected:
    ~UiManager() = default;
};

}
