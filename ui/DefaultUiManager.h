#pragma once
#include "framework/core/SceneObjectPool.h"
#include "ui/DialogManagerController.h"
#include "ui/PanelManager.h"

namespace Bramblewick {

class DefaultUiManager : public Engine::Object, public UiManager {
public:
    bool HasActiveDialogs() const override { return dialogs->HasActiveDialogs(); }
    bool CanCoverWindow() const override { return dialogs->CanCoverWindow(); }
    void ShowDialogWindow(const std::string& name, WindowOptions options, TargetDialog target) override;
    void ShowSystemWindow(WindowOptions options, TargetDialog target) override;
    void ShowExitGameWindow() override;
    void ShowNotEnoughResourceWindow(Callback<> onContinue, Callback<> onClose) override;
    void ShowTextPopup(const PopupData& data) override;
    PanelBehaviour* FindPanel(std::string_view name) override { return panelManager->GetPanel(name); }
    void RegisterPanel(std::string_view name, PanelBehaviour& panel) override {
        panelManager->RegisterPanel(name, panel);
    }
    void OnInjected() override;

private:
    bool IsShowingTutorial() const;
    Engine::Dependency<PanelManager> panelManager{this};
    Engine::Dependency<DialogManagerController> dialogs{this};
    Engine::Dependency<SceneObjectPool> pool{this};
};

}
