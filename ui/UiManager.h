#pragma once
#include <string_view>

namespace Engine {
class Component;
}

namespace Bramblewick {

class PanelBehaviour;

// The door to the interface, wherever it is.
class UiManager {
public:
    // A panel of the present scene by its name, as T; nullptr, with one line in the log, when there is none.
    template <class T> T* GetPanel(std::string_view name);
    virtual PanelBehaviour* FindPanel(std::string_view name) = 0;
    virtual void RegisterPanel(std::string_view name, PanelBehaviour& panel) = 0;

protected:
    ~UiManager() = default;
};

}
