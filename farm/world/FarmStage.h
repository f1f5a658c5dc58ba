#pragma once
#include "farm/world/FarmControllers.h"

// What the farm's controller asks of the farm's scene. The view offers it; in a level there is none.
namespace Bramblewick::Farm {

enum class AccessLevel { Guest, Owner };

class FarmStage {
public:
    virtual void Activate(AccessLevel access) = 0;
    // Shows all that the controller holds, and starts the queue of what is shown at home. Behind the loading screen
    // that takes several frames; whoever leaves the scene before hears nothing.
    virtual void Load(Callback<> onLoaded) = 0;

    virtual void AddBuilding(Info::BuildingController& building, bool withScan, bool withAnimation) = 0;
    virtual void RemoveBuilding(
        Info::BuildingController& building, Callback<> onComplete, Callback<> onUnlockCamera) = 0;

    // Drops in, shows itself in a close-up, gets its name and says textKey.
    virtual void ShowNewAnimal(AnimalController& animal, const std::string& textKey) = 0;
    virtual void RemoveAnimal(AnimalController& animal) = 0;  // its controller ends after the call

protected:
    ~FarmStage() = default;
};

}
