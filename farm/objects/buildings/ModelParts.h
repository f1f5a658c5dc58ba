#pragma once
#include "farm/objects/buildings/BuildingGraphics.h"

// Kinds of models, and small parts of them.
namespace Bramblewick::Farm::MapObjects::Buildings {

class GardenAreaGraphics : public BuildingGraphics {
public:
    COMPONENT(GardenAreaGraphics, BuildingGraphics)
};

// All that swims in it reacts to a tap as well.
class PondAreaGraphics : public BuildingGraphics {
public:
    void PlayClickReaction(Callback<> onComplete, Callback<> onStart) override;
    COMPONENT(PondAreaGraphics, BuildingGraphics)
};

// What a dog may wear on the event's map.
class DogAccessories : public Engine::Component {
public:
    struct AccessoryData {
        std::string Name;
        std::vector<Engine::Link<Engine::SceneObject>> Objects;
        REFLECT(Name, Objects)
    };
    std::vector<AccessoryData> accessories;
    void ShowAccessory(const std::string& accessoryKey);  // the first of this name; others stay as they are
    COMPONENT(DogAccessories, Engine::Component)
    REFLECT(accessories)
};

// The brambles over a caught dog move again whenever it does.
class DogRootsAnimationRepeater : public Engine::Component, public Engine::StateReporter::IStateExitHandler {
public:
    void OnStateExited(int nameHash) override;
    COMPONENT(DogRootsAnimationRepeater, Engine::Component, Engine::StateReporter::IStateExitHandler)
};

}
