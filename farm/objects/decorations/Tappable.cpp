#include "farm/objects/decorations/Tappable.h"
#include "farm/world/terrain/TerrainInputHandler.h"

namespace Bramblewick::Farm::MapObjects::Decorations {

void Tappable::OnPointerDown(Engine::PointerEvent& event) { terrainInput->OnPointerDown(event); }
void Tappable::OnPointerUp(Engine::PointerEvent& event) { terrainInput->OnPointerUp(event); }
void Tappable::OnPointerClick(Engine::PointerEvent& event) {
    if (!event.dragging && !event.cancelled)
        OnTap();
}

}
