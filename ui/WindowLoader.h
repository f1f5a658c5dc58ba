#pragma once
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// For developers: opens a window with its example data when the scene starts, and again by a button in the corner.
class WindowLoader : public BaseBehaviour {
public:
    std::string window;
    static void Show(Engine::World& world, const std::string& window);
    COMPONENT(WindowLoader, BaseBehaviour)
    REFLECT(window)
protected:
    void OnStart() override;
};

}
