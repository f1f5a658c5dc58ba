#include "framework/core/Injectables.h"
#include "framework/persistence/Cache.h"
#include "framework/persistence/JsonSerializationProvider.h"
#include "framework/persistence/LocalStorageImpl.h"

namespace Lodestar {

void PersistenceModule(Injectables& module) {
    module.Singleton<JsonSerializationProvider, SerializationProvider>();
    module.Singleton<LocalStorageImpl, LocalStorage>();
    module.Singleton<Cache>();
}

}
