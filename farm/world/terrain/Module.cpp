#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/CameraMovePath.h"
#include "farm/world/terrain/Fence.h"
#include "farm/world/terrain/GrassGenerator.h"
#include "farm/world/terrain/GroundShape.h"
#include "farm/world/terrain/Planting.h"
#include "farm/world/terrain/Tappable.h"
#include "farm/world/terrain/TerrainController.h"
#include "farm/world/terrain/TerrainGrid.h"
#include "farm/world/terrain/TerrainInputHandler.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmTerrainModule(Injectables& module) {
    using namespace Farm;
    using namespace Farm::Terrain;
    module.SceneSingleton<TerrainGrid, TerrainGrid, AnimalGrid>();
    module.SceneObject<TerrainInputHandler>();
    module.SceneObject<TerrainController>();
    module.SceneObject<Farm::Camera::CameraController>();
    module.SceneObject<Farm::Camera::CameraMovePathComponent, Farm::Camera::CameraMovePath>();
    module.SceneObject<GrassGenerator>();
    module.Component<TerrainInputHandler, TerrainController, Farm::Camera::CameraController,
        Farm::Camera::CameraMovePathComponent>();
    module.Component<Tappable, GrassGenerator, GroundShape, Planting, PlantingRow, Fence, FencePost>();
}

}
