#pragma once
#include "framework/core/Core.h"
#include "framework/link/Answers.h"
#include "framework/link/Auth.h"
#include "framework/link/IRpcClient.h"

namespace Lodestar {

struct AuthClientRpc {
    virtual void onLogin(const SetUserIdArguments& arguments) = 0;
    virtual void onRestore(const SetUserIdArguments& arguments) = 0;
    static const RpcMethodTable& RpcMethods() {
        static const RpcMethodTable table{
            RpcMethod<&AuthClientRpc::onLogin>("onLogin"), RpcMethod<&AuthClientRpc::onRestore>("onRestore")};
        return table;
    }

protected:
    ~AuthClientRpc() = default;
};

// The login is no call of its own: it travels with every heartbeat, so that any of them restores the session.
class AuthComponent : public Engine::Object, public Auth, public LoginInfo, public AuthClientRpc {
public:
    void OnInjected() override;
    void Login(const std::string& accessToken) override;
    const std::string& DeviceId() const override { return deviceId; }
    void ReplaceAccessToken(const std::string& newAccessToken) override;
    const std::optional<std::string>& UserId() const override { return userId; }
    const std::optional<Lodestar::UserGroups>& UserGroups() const override { return userGroups; }
    const std::string& AccessToken() const override { return accessToken; }
    void onLogin(const SetUserIdArguments& arguments) override;
    void onRestore(const SetUserIdArguments&) override {}

private:
    void SetLogin();
    void SetRestore();
    void OnRpcError();
    Engine::Dependency<Core> core{this};
    Engine::Dependency<IRpcClient> rpc{this};
    Engine::Dependency<RpcSystem> system{this};
    std::optional<std::string> userId;
    std::optional<Lodestar::UserGroups> userGroups;
    std::string accessToken, deviceId;
    bool isReady = false;
};

// Names this installation: random, made at the first start, kept beside the save.
std::string InstallationId(const Engine::World& world, const char* name);
void RenewInstallationId(const Engine::World& world, const char* name);  // the next time it is another one

}
