#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/BaseSettingsAsset.h"
#include "ui/Blackout.h"
#include "ui/CachingUiHub.h"

namespace Bramblewick {

// Keeps all touches from the scene while a window moves. Each Show needs its Hide.
struct IOverlapWindow {
    virtual void Show() = 0;
    virtual void Hide() = 0;

protected:
    ~IOverlapWindow() = default;
};

// What the dialogs of a scene stand on: darkness, the places for windows and their store. Made from the
// template that DialogManagerSettings names, below the object tagged "ContainerDialogManager".
class DialogManager : public BaseBehaviour, public IOverlapWindow {
public:
    Blackout& GetBlackout() const { return *blackout; }
    Engine::SceneObject& Hub() const { return *hub; }                      // of windows in view
    Engine::SceneObject& InitializeHub() const { return *initializeHub; }  // while they get their data, unseen
    CachingUiHub& GetCachingUiHub() const { return *cachingUiHub; }
    bool IsAbove() const { return above; }
    void Show() override;
    void Hide() override;
    bool IsHeld() const { return holders > 0; }  // nothing takes a touch
    void SetCovered(bool covered);               // a message stands over the windows, which would look out behind it
    COMPONENT(DialogManager, BaseBehaviour, IOverlapWindow)
    REFLECT(above, blackout, dusk, windows, hub, overlap, cachingUiHub, initializeHub)
private:
    Engine::Link<Blackout> blackout{this};
    Engine::Link<Engine::CanvasGroup> dusk{this}, windows{this};
    Engine::Link<Engine::SceneObject> hub{this}, initializeHub{this}, overlap{this};
    Engine::Link<CachingUiHub> cachingUiHub{this};
    bool above = false;  // everything, TargetDialog::ABOVE
    int holders = 0;     // a window may come while another still goes
};

class DialogManagerSettings : public BaseSettingsAsset {
public:
    std::string dialogManagerTemplate;
    std::string templateAbove;  // for windows that stand above everything
    REFLECT(dialogManagerTemplate, templateAbove)
};

}
