#include "content/UserGroup.h"
#include "content/AssetBundleManager.h"
#include "engine/base/Files.h"
#include "engine/scene/World.h"
#include "framework/core/Log.h"
#include <algorithm>

namespace Bramblewick::AssetBundles {

static bool IsGroupName(const std::string& text) {
    return !text.empty() &&
        std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

UserGroup& UserGroup::Of(Engine::World& world) { return AssetBundleManager::Of(world).userGroup; }

std::string UserGroup::UserGroupFilePath() const { return world().dataFolder + "/usergroup.txt"; }

const std::string& UserGroup::Value() {
    if (!chosenUserGroup) {
        auto stored = world().dataFolder.empty() ? std::nullopt : Engine::ReadFile(UserGroupFilePath());
        chosenUserGroup = stored && IsGroupName(*stored) ? *stored : OfflineUserGroup;
    }
    return *chosenUserGroup;
}

void UserGroup::SetValue(std::string group) {
    auto before = std::exchange(chosenUserGroup, IsGroupName(group) ? std::move(group) : OfflineUserGroup);
    std::string problem;
    if (!world().dataFolder.empty() && !Engine::WriteFile(UserGroupFilePath(), *chosenUserGroup, &problem))
        Lodestar::Log::Error(problem);
    if (before == chosenUserGroup)
        return;
    if (before != OfflineUserGroup)
        OnChange("remove");
    OnChange("add");
}

void UserGroup::Update(
    const std::map<std::string, std::string>& userGroups, const std::string& socialUserId, const ABManifest* manifest) {
    if (!socialUserId.empty())
        for (auto& [key, group] : userGroups)
            if (key.size() == 1 &&
                std::tolower(static_cast<unsigned char>(key[0])) ==
                    std::tolower(static_cast<unsigned char>(socialUserId.back())))
                return SetValue(group);
    Lodestar::Log::Warning("Update userGroup: group on found on server");
    std::string first;
    if (manifest)
        for (auto& bundle : manifest->bundles)
            if (bundle.userGroup && *bundle.userGroup != OfflineUserGroup &&
                (first.empty() || *bundle.userGroup < first))
                first = *bundle.userGroup;
    Lodestar::Log::Warning("Update userGroup: Group selected from local manifest: " + first);
    SetValue(first.empty() ? OfflineUserGroup : first);
}

}
