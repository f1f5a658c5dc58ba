#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FrameworkModule(Injectables& module) {
    module.SingletonAsset<SceneObjectsContainer>("panelsContainerPortrait", "interface/base", "panelsContainerPortrait");
}

}
