#pragma once
#include "engine/input/Pointer.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm {
namespace Camera {
class CameraController;
}
namespace Terrain {
class TerrainInputHandler;
class TerrainGrid;
}

namespace MapObjects::Buildings {

// Beside the collider of a building's model. The ground hears of each press as well, so that drags, throws and pinches
// begin on buildings, too.
class BuildingInputReader : public BaseBehaviour,
                            public Engine::IPointerDown,
                            public Engine::IPointerUp,
                            public Engine::IPointerClick {
public:
    enum class Type { Building = 0, Terrain = 10 };  // Terrain: taps mean the ground
    Engine::Event<Engine::PointerEvent&> Clicked;
    Type type = Type::Building;

    void OnPointerDown(Engine::PointerEvent& event) override;
    void OnPointerUp(Engine::PointerEvent& event) override;
    void OnPointerClick(Engine::PointerEvent& event) override;
    void SetDefaultType() { type = Type::Building; }
    COMPONENT(BuildingInputReader, BaseBehaviour, Engine::IPointerDown, Engine::IPointerUp, Engine::IPointerClick)
    REFLECT(type)
private:
    bool IsAnimalInFront(Engine::Vec3 ground) const;
    double pointerDownTime = 0;
    Engine::Vec3 pointerDownPosition{0};
    Reference<Terrain::TerrainInputHandler> terrainInput{this};
    Reference<Terrain::TerrainGrid> terrain{this};
    Reference<Camera::CameraController> cameraController{this};
};
ENUM(BuildingInputReader::Type, Building, Terrain)

}
}
