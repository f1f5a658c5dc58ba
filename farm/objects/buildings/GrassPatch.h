#pragma once
#include "farm/objects/buildings/BuildingView.h"
#include "farm/world/terrain/GrassGenerator.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

// A patch of meadow that grows its grass anew each time it is placed.
class GrassPatch : public BuildingView {
public:
    void Activate(Info::BuildingController& newController) override;
    COMPONENT(GrassPatch, BuildingView)
    REFLECT(grassNumber, grassScale)
private:
    std::int32_t grassNumber = 0, grassScale = 1;  // tufts, and how large they are
    Reference<GrassGenerator> grassGenerator{this};
};

}
