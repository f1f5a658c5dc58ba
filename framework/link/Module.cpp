#include "framework/core/Injectables.h"
#include "framework/link/AuthComponent.h"
#include "framework/link/CloudStorageImpl.h"
#include "framework/link/HttpRpcClient.h"
#include "framework/link/Migrations.h"
#include "framework/link/MiniEventComponent.h"
#include "framework/link/RpcSystemComponent.h"
#include "framework/link/TimeComponent.h"
#include "framework/link/TimerManager.h"
#include "framework/link/UserComponent.h"
#include "framework/link/VersionComponent.h"

namespace Lodestar {

namespace {
// Until a later module offers better ones.
struct NoMigrations : Object, Migrations, MigrationEvents {
    void Run() override {}
};
}

void LinkModule(Injectables& module) {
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
    module.Singleton<CloudStorageImpl, CloudStorage, StorageClientRpc, ClearSave, ServerCopy,
        Bramblewick::SceneLoading::Saves>();
    module.Rpc<StorageClientRpc>("save");
    module.Singleton<VersionComponent, Version, VersionClientRpc>();
    module.Rpc<VersionClientRpc>("version");
}

}
