#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "ui/PanelBehaviour.h"

namespace Bramblewick {

// The panels of the present scene by name. Those of the scene before don't count any more.
class PanelManager : public Engine::Object {
public:
    void RegisterPanel(
        std::string_view name, PanelBehaviour& panel);  // CheckingException: no, doubled or unlisted name
    PanelBehaviour* GetPanel(std::string_view name) const;

private:
    std::vector<std::string> Names() const;
    Dependency<SceneObjectsContainer> panelsContainerPortrait{this, "panelsContainerPortrait"};
    std::map<std::string, Engine::Ptr<PanelBehaviour>, std::less<>> panels;
};

class DefaultUiManager : public Engine::Object, public UiManager {
public:
    PanelBehaviour* FindPanel(std::string_view name) override { return panelManager->GetPanel(name); }
    void RegisterPanel(std::string_view name, PanelBehaviour& panel) override {
        panelManager->RegisterPanel(name, panel);
    }

private:
    Dependency<PanelManager> panelManager{this};
};

}
