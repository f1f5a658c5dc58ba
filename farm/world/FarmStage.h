#pragma once
#include "farm/world/FarmControllers.h"

// What the farm's controller asks of the farm's scene. The view offers it; in a level there is none.
namespace Bramblewick::Farm {

namespace MapObjects::Animals {
class AnimalView;
}

enum class AccessLevel { Guest, Owner };

class FarmStage {
public:
    using AnimalView = MapObjects::Animals::AnimalView;

    virtual void Activate(AccessLevel access) = 0;
    virtual void Load() = 0;  // shows all that the controller holds, and starts the queue of what is shown at home

    virtual void AddBuilding(Info::BuildingController& building, bool withScan, bool withAnimation) = 0;
    virtual void RemoveBuilding(
        Info::BuildingController& building, Callback<> onComplete, Callback<> onUnlockCamera) = 0;
    virtual void UpdateReadyToUnlockBlocker() = 0;

    virtual std::string GetEnableToSpawnArea() = 0;  // the land for a new animal
    virtual AnimalView* AddAnimalToRandomPos(
        AnimalController& animal, const std::string& area, const std::string& innerArea) = 0;

protected:
    ~FarmStage() = default;
};

}
