#include "farm/objects/buildings/BuildingInputReader.h"
#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/TerrainGrid.h"
#include "farm/world/terrain/TerrainInputHandler.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

namespace {
constexpr double longestTap = 0.5;   // seconds
constexpr float farthestTap = 0.5f;  // units between press and release
}

void BuildingInputReader::OnPointerDown(Engine::PointerEvent& event) {
    pointerDownTime = world().scheduler.RealNow();
    pointerDownPosition = event.hit.worldPoint;
    Tappable::OnPointerDown(event);
}

// What stands before a building is drawn over it, but has no collider of its own.
bool BuildingInputReader::IsAnimalInFront(Engine::Vec3 ground) const {
    const Engine::Vec3 eye = cameraController->object().WorldPosition();
    const float mine = glm::distance(eye, object().WorldPosition());
    return std::ranges::any_of(terrain->GetAnimalsInProximity(ground, -1),
        [&](auto* animal) { return glm::distance(eye, animal->Position()) < mine; });
}

void BuildingInputReader::OnTap(Engine::PointerEvent& event) {
    const Engine::Vec3 ground = cameraController->ScreenToPlane(event.position);
    if (type == Type::Terrain || IsAnimalInFront(ground))
        terrainInput->OnPointerClick(event, ground);
    else if (glm::distance(event.hit.worldPoint, pointerDownPosition) < farthestTap &&
        world().scheduler.RealNow() - pointerDownTime < longestTap)
        Clicked(event);
}

}
