#pragma once
#include "engine/base/Object.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/TypeReference.h"
#include <functional>

// The developers' menu, which is only there with --developer.
namespace Bramblewick::Cheater {

class CheaterView;

// One row of a module: a button, or whatever OnDraw draws with ImGui.
struct Cheat {
    std::string Name = {};
    std::function<void()> OnClicked = {};
    std::function<void()> OnDraw = {};
};

enum class CheaterModuleType {
    Ordinary,  // the menu draws its Cheats beside the list of modules
    Custom,    // it draws itself, in place of the list
};

// The cheats for one area of the game. A new one is a class that fills Cheats in Activate, its line at the end of its
// file in modules/, and its name in assets/resources/CheaterSettings.json.
class CheaterModule : public Object {
public:
    virtual std::string Name() const = 0;
    virtual bool IsActive() const { return true; }  // asked when the menu opens: whether it is listed
    virtual CheaterModuleType Type() const { return CheaterModuleType::Ordinary; }
    virtual void Activate() {}  // its fields are filled
    virtual void DrawCustomModule() {}
    virtual void OnSelect() {}
    virtual void OnDeselect() {}

    std::vector<Cheat> Cheats;
    CheaterView* cheater = nullptr;  // the menu that it belongs to

protected:
    void Run(const std::string& command) const;  // of the console
    const std::string& Scene() const;            // the name of the active one
};

class CheaterSettings : public BaseSettingsAsset {
public:
    std::vector<TypeReference> cheaterTypeRefs;  // in the order of the menu
    std::string replacingUserId;                 // whose account the player gets by a cheat
    REFLECT(cheaterTypeRefs, replacingUserId)
};

}
