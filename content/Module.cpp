#include "content/Loader.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void ContentModule(Injectables& module) {
    module.Component<AssetBundles::Loader>();
}

}
