#pragma once
#include "engine/ui/Widgets.h"

namespace Bramblewick {

struct ITabButton {
    virtual void SetSelected(bool selected) = 0;

protected:
    ~ITabButton() = default;
};

// Buttons that show one page each. A page's name is its key.
class TabView : public Engine::Component {
public:
    struct TabInfo {
        Engine::Link<Engine::Button> button;
        Engine::Link<Engine::SceneObject> tabObject;
        REFLECT(button, tabObject)
    };
    Engine::Event<const std::string&> TabChanged;
    const std::string& CurrentTab() const { return currentTab; }
    void ShowTab(const std::string& key);
    void SelectTab(const std::string& key);  // as if its button had been tapped
    COMPONENT(TabView, Engine::Component)
    REFLECT(tabs)
protected:
    void OnAwake() override;

private:
    std::vector<TabInfo> tabs;
    std::string currentTab;
};

// The chosen one is larger, brighter, and lies over the others.
class TabButton : public Engine::Component, public ITabButton {
public:
    void SetSelected(bool selected) override;
    COMPONENT(TabButton, Engine::Component, ITabButton)
    REFLECT(selectedImage, selectedParent, unselectedParent)
private:
    Engine::Link<Engine::Image> selectedImage{this};
    Engine::Link<Engine::SceneObject> selectedParent{this}, unselectedParent{this};  // none: it stays where it is
};

// A button that flips a toggle elsewhere.
class ToggleButton : public Engine::Component, public Engine::IPointerClick {
public:
    void OnPointerClick(Engine::PointerEvent&) override { toggle->SetOn(!toggle->isOn); }
    COMPONENT(ToggleButton, Engine::Component, Engine::IPointerClick)
    REFLECT(toggle)
private:
    Engine::Link<Engine::Toggle> toggle{this};
};

}
