#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Injectables.h"
#include "framework/core/PlayerState.h"
#include "framework/core/SceneObjectPool.h"

namespace Bramblewick {

void FrameworkModule(Injectables& module) {
    module.SingletonAsset<SceneObjectsContainer>(
        "panelsContainerPortrait", "interface/base", "panelsContainerPortrait");
    ScenesModule(module);
    PoolModule(module);
}

}
