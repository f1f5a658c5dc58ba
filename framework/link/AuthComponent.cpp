#include "framework/link/AuthComponent.h"
#include "engine/base/Files.h"
#include "engine/base/Hex.h"
#include "framework/core/Log.h"
#include <filesystem>
#include <sys/stat.h>

namespace Lodestar {

namespace {
struct LoginArguments {
    std::string localUserId, deviceId;
    std::optional<std::string> userId;
    std::optional<UserGroups> userGroups;
    REFLECT(localUserId, deviceId, userId, userGroups)
    OPTIONAL(userId, userGroups)
};
constexpr const char *authComponent = "auth", *loginUserMethod = "loginUser", *restoreUserMethod = "restoreUser";
}

std::string InstallationId(const World& world, const char* name) {
    if (world.dataFolder.empty())
        return SecretId();
    auto path = world.dataFolder + "/" + name + ".id";
    auto kept = ReadFile(path);
    if (kept && kept->size() == 32 && kept->find_first_not_of("0123456789abcdef") == std::string::npos)
        return *kept;
    auto id = SecretId();
    std::string error;
    if (!WriteFile(path, id, &error))
        Log::Warning("The id of this installation can't be kept: " + error);
    ::chmod(path.c_str(), 0600);  // it opens the player's account
    return id;
}

void RenewInstallationId(const World& world, const char* name) {
    std::error_code error;
    if (!world.dataFolder.empty())
        std::filesystem::remove(world.dataFolder + "/" + name + ".id", error);
}

void AuthComponent::OnInjected() {
    isReady = rpc->SilenceMode();
    deviceId = InstallationId(world(), "device");
    core->WatchForReadiness([this] { return isReady; });
    system->onRpcError.Add(this, [this](const ErrorArguments&) { OnRpcError(); });
}

void AuthComponent::Login(const std::string& token) {
    accessToken = token;
    SetLogin();
}

void AuthComponent::SetLogin() {
    LoginArguments arguments{accessToken, deviceId, {}, {}};
    if (userId && userId->empty())
        arguments.userId = "";  // tells the server that the login before has failed
    rpc->SetRestoringSessionInvocation({authComponent, loginUserMethod, JsonText::Of(arguments)});
}

void AuthComponent::SetRestore() {
    rpc->SetRestoringSessionInvocation(
        {authComponent, restoreUserMethod, JsonText::Of(LoginArguments{accessToken, deviceId, userId, userGroups})});
}

void AuthComponent::onLogin(const SetUserIdArguments& arguments) {
    userId = arguments.userId;
    isReady = true;
    userGroups = arguments.userGroups;
    loginComplete();
    SetRestore();
}

void AuthComponent::ReplaceAccessToken(const std::string& token) {
    accessToken = token;
    SetRestore();
    accessTokenReplaced(token);
}

void AuthComponent::OnRpcError() {
    isReady = true;
    userId = "";
    if (!accessToken.empty())
        SetLogin();
}

}
