#include "framework/persistence/AuthComponent.h"
#include "framework/persistence/Cache.h"
#include "framework/persistence/CloudStorageImpl.h"
#include "framework/persistence/HttpRpcClient.h"
#include "framework/persistence/JsonSerializationProvider.h"
#include "framework/persistence/LocalStorageImpl.h"
#include "framework/persistence/Migrations.h"
#include "framework/persistence/MiniEventComponent.h"
#include "framework/persistence/RpcSystemComponent.h"
#include "framework/persistence/TimeComponent.h"
#include "framework/persistence/TimerManager.h"
#include "framework/persistence/UserComponent.h"
#include "framework/persistence/VersionComponent.h"

namespace Lodestar {

namespace {
// Until a later module offers better ones.
struct NoMigrations : Object, Migrations, MigrationEvents {
    void Run() override {}
};
}

void PersistenceModule(Injectables& module) {
    module.Singleton<JsonSerializationProvider, SerializationProvider>();
    module.Singleton<LocalStorageImpl, LocalStorage>();
    module.Singleton<Cache>();
    module.Singleton<NoMigrations, Migrations, MigrationEvents>();
    module.Singleton<Net, INet>();
    module.Singleton<RpcSystemComponent, RpcSystem, RPCErrorHandler>();
    module.Singleton<RpcClientFactory, RpcClientFactory, RpcComponentRegistry>();
    module.Provider<RpcClientProvider, IRpcClient>();
    module.Singleton<AuthComponent, Auth, LoginInfo, AuthClientRpc>();
    module.Rpc<AuthClientRpc>("auth");
    module.Singleton<TimeComponent, Time, TimeClientRpc>();
    module.Rpc<TimeClientRpc>("time");
    module.PerResolution<TimerManager>();
    module.Singleton<UserComponent, User, UserClientRpc>();
    module.Rpc<UserClientRpc>("user");
    module.Singleton<MiniEventComponent, MiniEventsInfo, MiniEventClientRpc>();
    module.Rpc<MiniEventClientRpc>("minievent");
    module.Singleton<CloudStorageImpl, CloudStorage, StorageClientRpc, ClearSave, Bramblewick::SceneLoading::Saves>();
    module.Rpc<StorageClientRpc>("save");
    module.Singleton<VersionComponent, Version, VersionClientRpc>();
    module.Rpc<VersionClientRpc>("version");
}

}
