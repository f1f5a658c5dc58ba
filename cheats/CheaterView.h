#pragma once
#include "cheats/CheaterModule.h"
#include "framework/core/Core.h"
#include "framework/core/Offered.h"

namespace Bramblewick::Cheater {

// The menu itself: a button at the left edge of the screen that opens a list of modules, each with its cheats.
class CheaterView : public Object {
public:
    void OnInjected() override;
    void SetShown(bool value);
    bool IsShown() const { return shown; }
    void Select(CheaterModule* module);  // nullptr: back to the list
    const std::vector<CheaterModule*>& ActiveModules() const { return activeModules; }

private:
    void CreateModules();
    void Draw();
    void DrawToggle();
    void DrawModules();
    void DrawCheats(const CheaterModule& module);

    std::vector<std::unique_ptr<CheaterModule>> cheaterModules;
    std::vector<CheaterModule*> activeModules;  // those that were active when the menu opened
    CheaterModule* selectedModule = nullptr;
    bool shown = false;
    std::string scene;  // where it was opened: it closes with it

    Dependency<Core> core{this};
    Offered<CheaterSettings> settings{this};
};

}
