#include "framework/link/AuthComponent.h"
#include "engine/base/Files.h"
#include "framework/core/Log.h"
#include <openssl/rand.h>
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
constexpr const char *componentName = "auth", *loginUserMethod = "loginUser", *restoreUserMethod = "restoreUser";
}

std::string InstallationId(const World& world, const char* name) {
    auto path = world.dataFolder + "/" + name + ".id";
    if (!world.dataFolder.empty())
        if (auto kept = ReadFile(path);
            kept && kept->size() == 32 && kept->find_first_not_of("0123456789abcdef") == std::string::npos)
            return *kept;
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        throw std::runtime_error("there are no random numbers");
    std::string id;
    for (auto byte : bytes)
        id += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    std::string error;
    if (!world.dataFolder.empty() && !WriteFile(path, id, &error))
        Log::Warning("The id of this installation can't be kept: " + error);
    ::chmod(path.c_str(), 0600);  // it opens the player's account
    return id;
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
    rpc->SetRestoringSessionInvocation({componentName, loginUserMethod, JsonText::Of(arguments)});
}

void AuthComponent::SetRestore() {
    rpc->SetRestoringSessionInvocation(
        {componentName, restoreUserMethod, JsonText::Of(LoginArguments{accessToken, deviceId, userId, userGroups})});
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
}

void AuthComponent::OnRpcError() {
    isReady = true;
    userId = "";
    if (!accessToken.empty())
        SetLogin();
}

}
