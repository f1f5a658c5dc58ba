#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/GrassGenerator.h"
#include "farm/world/terrain/GroundShape.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmTerrainModule(Injectables& module) {
    module.SceneObject<GrassGenerator>();
    module.SceneObject<Farm::Camera::CameraController>();
    module.Component<GrassGenerator>();
    module.Component<Farm::GroundShape>();
}

}
