#include "farm/objects/buildings/BuildingSelectionView.h"
#include "farm/world/terrain/TerrainGrid.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

Point BuildingSelectionView::UpdateBounds(Point pos, Point size) {
    const Point fitting{std::clamp(pos.x, 0, std::max(0, gridMaxSizeX - size.x)),
        std::clamp(pos.y, 0, std::max(0, gridMaxSizeY - size.y))};
    constexpr float unit = 0.01f;  // the marker's picture is 100 units wide
    graphicsObject->SetLocalScale({gridCellSizeX * float(size.x) * unit, 1, gridCellSizeY * float(size.y) * unit});
    graphicsObject->SetLocalPosition(graphicObjectOffset);
    const auto place = terrain->BuildingGridToWorld(fitting + size / 2, false);
    object().SetWorldPosition({place.x, object().WorldPosition().y, place.z});
    return fitting;
}

void BuildingSelectionView::SetColor(Engine::Color color) {
    meshRenderer->Tweak([color](auto& block) { block.SetColor("_Color", color); });
}

}
