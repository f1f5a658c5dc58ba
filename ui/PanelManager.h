#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "ui/PanelBehaviour.h"

namespace Bramblewick {

// The panels of the present scene by name. Those of the scene before don't count any more.
class PanelManager : public Engine::Object {
public:
    // CheckingException: no name, a doubled one, or one that the container doesn't list.
    void RegisterPanel(std::string_view name, PanelBehaviour& panel);
    PanelBehaviour* GetPanel(std::string_view name) const;

private:
    std::vector<std::string> Names() const;
    Engine::Dependency<SceneObjectsContainer> panelsContainerPortrait{this, "panelsContainerPortrait"};
    std::map<std::string, Engine::Ptr<PanelBehaviour>, std::less<>> panels;
};

}
