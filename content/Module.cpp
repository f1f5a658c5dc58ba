#include "content/AssetBundleLoader.h"
#include "content/AssetBundleManager.h"
#include "framework/core/Injectables.h"
#include "framework/core/OfWorld.h"

namespace Bramblewick {

void ContentModule(Injectables& module) {
    module.Provider<OfWorld<AssetBundleManager>, AssetBundleManager>();
    module.Component<Lodestar::AssetBundleLoader>();
}

}
