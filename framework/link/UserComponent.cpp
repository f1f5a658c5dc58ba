#include "framework/link/UserComponent.h"
#include "framework/link/Requests.h"

namespace Lodestar {

static constexpr const char* componentId = "user";

void UserComponent::TryReplaceLocalUserId(const std::string& newLocalUserId) {
    localUserId = newLocalUserId;
    rpc->SendImmediately(componentId, "tryReplaceLocalUserId", TryReplaceLocalUserIdArguments{newLocalUserId});
}
void UserComponent::UpdateLevel(int level) {
    rpc->TakeBack(componentId, "updateUserLevel");
    rpc->Send(componentId, "updateUserLevel", UpdateUserLevelArguments{level});
}
void UserComponent::UpdateAvatar(const std::string& address) {
    rpc->Send(componentId, "updateUserAvatar", UpdateUserAvatarArguments{address});
}
void UserComponent::UpdateName(const std::string& name) {
    rpc->Send(componentId, "updateUserName", UpdateUserNameArguments{name});
}

void UserComponent::ontryReplaceLocalUserId(const CompleteReplaceLocalUserIdArguments& arguments) {
    auto id = std::exchange(localUserId, {});
    if (!arguments.result)
        return conflictDetected(arguments.new_profile.value_or(Profile{}), id);
    if (!id.empty())
        auth->ReplaceAccessToken(id);  // empty: an answer that nobody has asked for
    replaceSuccessfully();
}

}
