#pragma once
#include "engine/render/Renderer.h"
#include "farm/world/Point.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm {
namespace Terrain {
class TerrainGrid;
}

namespace MapObjects::Buildings {

// Marks the cells that a building would take.
class BuildingSelectionView : public BaseBehaviour {
public:
    Point UpdateBounds(Point pos, Point size);  // the nearest place at which all of it fits
    void SetColor(Engine::Color color);
    COMPONENT(BuildingSelectionView, BaseBehaviour)
    REFLECT(meshRenderer, graphicsObject, graphicObjectOffset, gridMaxSizeX, gridMaxSizeY, gridCellSizeX, gridCellSizeY)
private:
    Engine::Link<Engine::Renderer> meshRenderer{this};
    Engine::Link<Engine::SceneObject> graphicsObject{this};
    Engine::Vec3 graphicObjectOffset{0};
    std::int32_t gridMaxSizeX = 12, gridMaxSizeY = 16;  // building cells
    float gridCellSizeX = 5, gridCellSizeY = 5;
    Reference<Terrain::TerrainGrid> terrain{this};
};

}
}
