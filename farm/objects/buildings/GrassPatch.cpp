#include "farm/objects/buildings/GrassPatch.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

void GrassPatch::Activate(Info::BuildingController& newController) {
    BuildingView::Activate(newController);
    if (auto* meadow = GetComponentInChildren<Engine::MeshRenderer>())
        meadow->mesh = grassGenerator->GenerateGrassPatch(grassNumber, float(grassScale));
}

}
