#pragma once
#include "framework/core/BaseBehaviour.h"
#include "ui/UiManager.h"

namespace Bramblewick {

// A named part of a scene's interface. It makes itself known to the UiManager when it wakes.
class PanelBehaviour : public BaseBehaviour {
public:
    COMPONENT(PanelBehaviour, BaseBehaviour)
    REFLECT(panelName)
protected:
    void OnAwake() override;  // overrides call the base
    Dependency<UiManager> uiManager{this};

private:
    std::string panelName;
};

template <class T> T* UiManager::GetPanel(std::string_view name) {
    auto* panel = FindPanel(name);
    return panel ? static_cast<T*>(panel->As(&Engine::typeId<T>)) : nullptr;
}

}
