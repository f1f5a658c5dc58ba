#include "framework/link/VersionComponent.h"
#include "framework/link/Migrations.h"
#include "framework/persistence/Storage.h"

namespace Lodestar {

namespace {
struct VersionState {
    std::optional<std::string> savedVersion;
    REFLECT(savedVersion)
};
constexpr const char* versionComponent = "version";
}

void VersionComponent::OnInjected() {
    storage->Expect<VersionState>(versionComponent);
    storage->IgnoreChangesOf(versionComponent);  // an update isn't the player's doing

    core->onBeforeStart.Add(this, [this] { Initialize(); });  // before any controller loads
    rpc->Send(versionComponent, "getServerVersion", NoArguments{});
    rpc->Send(versionComponent, "isNewClientVersionAvailable", NoArguments{});
    rpcSystem->onRpcError.Add(this, [this](const ErrorArguments& error) {
        if (error.errorName == ErrorArguments::VersionOutdatedError)
            versionOutdated = true;
    });
}

void VersionComponent::Initialize() {
    auto state = storage->GetIfSound<VersionState>(versionComponent).value_or(VersionState{});
    savedVersion = state.savedVersion;
    if (savedVersion == CurrentVersion())
        return;
    if (savedVersion)
        storage->ByItself([this] { migrations->Run(); });
    state.savedVersion = CurrentVersion();
    storage->Put(versionComponent, state);
}

void VersionComponent::onGetServerVersion(const SetServerVersionArguments& arguments) {
    serverVersion = arguments.version;
    LoadingComplete();
}

}
