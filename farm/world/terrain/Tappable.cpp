#include "farm/world/terrain/Tappable.h"
#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/TerrainInputHandler.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Farm::Terrain {

void Tappable::OnPointerDown(Engine::PointerEvent& event) { terrainInput->OnPointerDown(event); }
void Tappable::OnPointerUp(Engine::PointerEvent& event) { terrainInput->OnPointerUp(event); }

// The ground moves with a finger that drags it, so the point under it stays the same: the way on the screen counts.
void Tappable::OnPointerClick(Engine::PointerEvent& event) {
    const float way = CameraUtils::PXToDP(world(), glm::distance(event.pressPosition, event.position));
    if (way < float(terrainInput->dragThreshold) && !event.cancelled && !cameraController->IsLocking())
        OnTap(event);
}

}
