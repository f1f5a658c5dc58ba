#include "app/Game.h"
#include "content/Module.h"
#include "framework/persistence/JsonSerializationProvider.h"
#include "framework/persistence/LocalStorageImpl.h"
#include "match3/view/Module.h"

namespace Bramblewick {

void FrameworkModule(Injectables& module);

// To be replaced by the persistence room's own module.
static void StoresModule(Injectables& module) {
    module.Singleton<Lodestar::JsonSerializationProvider, Lodestar::SerializationProvider>();
    module.Singleton<Lodestar::LocalStorageImpl, Lodestar::LocalStorage>();
}

const std::vector<Lodestar::Module>& AllModules() {
    static const std::vector<Lodestar::Module> modules{FrameworkModule, StoresModule, ContentModule, Match3ViewModule};
    return modules;
}

}
