#include "framework/core/SceneObjectPool.h"
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FrameworkModule(Injectables& module) {
    module.SingletonAsset<SceneObjectsContainer>("panelsContainerPortrait", "interface/base", "panelsContainerPortrait");
    PoolModule(module);
}

}
