#include "farm/objects/buildings/BuildingInputReader.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

static constexpr double longestTap = 0.5;   // seconds
static constexpr float farthestTap = 0.5f;  // units between press and release

void BuildingInputReader::OnTap(Engine::PointerEvent& event) {
    if (type == Type::Terrain)
        Tappable::OnTap(event);
    else if (glm::distance(event.hit.worldPoint, event.pressHit.worldPoint) < farthestTap &&
        world().scheduler.RealNow() - event.pressTime < longestTap)
        Clicked(event);
}

}
