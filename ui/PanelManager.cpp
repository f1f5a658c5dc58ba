#include "ui/PanelManager.h"
#include "framework/core/Check.h"

namespace Bramblewick {

std::vector<std::string> PanelManager::Names() const {
    std::vector<std::string> names;
    for (auto& [name, panel] : panels)
        if (panel)
            names.push_back(name);
    return names;
}

void PanelManager::RegisterPanel(std::string_view name, PanelBehaviour& panel) {
    Check::False(name.empty(), "Name of panel you want to register is null or empty");
    auto known = panels.find(name);
    Check::True(known == panels.end() || !known->second,
        "Panel with name {0} is already registered. Registered panels: {1}", name, Names());
    Check::True(panelsContainerPortrait->Contains(name),
        "Panels Container Portrait does not contains panel with name {0}. Container: {1}", name,
        panelsContainerPortrait->sceneObjects);
    panels[std::string(name)] = &panel;
    panel.object().name = name;
}

PanelBehaviour* PanelManager::GetPanel(std::string_view name) const {
    if (auto known = panels.find(name); known != panels.end() && known->second)
        return known->second.get();
    Log::Error("There is no panel with name {0}. Registered panels is {1}", name, Names());
    return nullptr;
}

}
