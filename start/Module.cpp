#include "framework/core/Injectables.h"
#include "start/Loader.h"

namespace Bramblewick {

void StartModule(Injectables& module) { module.Component<AssetBundles::Loader>(); }

}
