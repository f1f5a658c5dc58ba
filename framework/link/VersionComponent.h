#pragma once
#include "framework/core/Core.h"
#include "framework/link/Answers.h"
#include "framework/link/IRpcClient.h"
#include "framework/link/Version.h"

namespace Lodestar {

class CloudStorage;
struct Migrations;

struct VersionClientRpc {
    virtual void onGetServerVersion(const SetServerVersionArguments& arguments) = 0;
    virtual void onIsNewClientVersionAvailable(const NewClientVersionAvailableArguments& arguments) = 0;
    static const RpcMethodTable& RpcMethods() {
        static const RpcMethodTable table{RpcMethod<&VersionClientRpc::onGetServerVersion>("onGetServerVersion"),
            RpcMethod<&VersionClientRpc::onIsNewClientVersionAvailable>("onIsNewClientVersionAvailable")};
        return table;
    }

protected:
    ~VersionClientRpc() = default;
};

class VersionComponent : public Engine::Object, public Version, public VersionClientRpc {
public:
    using Config = VersionConfig;
    void OnInjected() override;
    const std::string& CurrentVersion() const override { return core->config().Version.currentVersion; }
    const std::optional<std::string>& ServerVersion() const override { return serverVersion; }
    bool NewVersionAvailable() const override { return newVersionAvailable; }
    bool VersionOutdated() const override { return versionOutdated; }
    bool Changed() const override { return savedVersion != CurrentVersion(); }
    const std::optional<std::string>& SavedVersion() const { return savedVersion; }  // as it was at the start
    void onGetServerVersion(const SetServerVersionArguments& arguments) override;
    void onIsNewClientVersionAvailable(const NewClientVersionAvailableArguments& arguments) override {
        newVersionAvailable = arguments.available;
    }

private:
    void Initialize();
    Engine::Dependency<Core> core{this};
    Engine::Dependency<IRpcClient> rpc{this};
    Engine::Dependency<CloudStorage> storage{this};
    Engine::Dependency<RpcSystem> rpcSystem{this};
    Engine::Dependency<Migrations> migrations{this};
    std::optional<std::string> savedVersion, serverVersion;
    bool newVersionAvailable = false, versionOutdated = false;
};

}
