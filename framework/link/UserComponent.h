#pragma once
#include "framework/core/Core.h"
#include "framework/link/Answers.h"
#include "framework/link/Auth.h"
#include "framework/link/IRpcClient.h"
#include "framework/link/User.h"

namespace Lodestar {

struct UserClientRpc {
    virtual void ontryReplaceLocalUserId(const CompleteReplaceLocalUserIdArguments& arguments) = 0;
    virtual void onUpdateUserLevel(const CompleteUpdateArguments&) {}
    virtual void onUpdateUserAvatar(const CompleteUpdateArguments&) {}
    virtual void onUpdateUserName(const CompleteUpdateArguments&) {}
    static const RpcMethodTable& RpcMethods() {
        static const RpcMethodTable table{RpcMethod<&UserClientRpc::ontryReplaceLocalUserId>("ontryReplaceLocalUserId"),
            RpcMethod<&UserClientRpc::onUpdateUserLevel>("onUpdateUserLevel"),
            RpcMethod<&UserClientRpc::onUpdateUserAvatar>("onUpdateUserAvatar"),
            RpcMethod<&UserClientRpc::onUpdateUserName>("onUpdateUserName")};
        return table;
    }

protected:
    ~UserClientRpc() = default;
};

class UserComponent : public Engine::Object, public User, public UserClientRpc {
public:
    void TryReplaceLocalUserId(const std::string& newLocalUserId) override;
    void UpdateLevel(int level) override;
    void UpdateAvatar(const std::string& address) override;
    void UpdateName(const std::string& name) override;
    void ontryReplaceLocalUserId(const CompleteReplaceLocalUserIdArguments& arguments) override;

private:
    Engine::Dependency<IRpcClient> rpc{this};
    Engine::Dependency<Auth> auth{this};
    std::string localUserId;  // the replacement that is asked for
};

}
