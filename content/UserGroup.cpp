#include "content/UserGroup.h"
#include "engine/base/Files.h"
#include "engine/scene/World.h"
#include <algorithm>

namespace Bramblewick::AssetBundles {

static bool IsGroupName(const std::string& text) {
    return !text.empty() && std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

std::string UserGroup::UserGroupFilePath() const { return world().dataFolder + "/usergroup.txt"; }

const std::string& UserGroup::Value() {
    if (!chosenUserGroup) {
        auto stored = world().dataFolder.empty() ? std::nullopt : Engine::ReadFile(UserGroupFilePath());
        chosenUserGroup = stored && IsGroupName(*stored) ? *stored : OfflineUserGroup;
    }
    return *chosenUserGroup;
}

void UserGroup::SetValue(std::string group) {
    chosenUserGroup = IsGroupName(group) ? std::move(group) : OfflineUserGroup;
    if (!world().dataFolder.empty()) Engine::WriteFile(UserGroupFilePath(), *chosenUserGroup);
}

}
