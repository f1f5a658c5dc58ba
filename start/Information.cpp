#include "start/Information.h"
#include "content/AssetBundleManager.h"
#include "framework/link/Version.h"
#include "text/Strings.h"

namespace Bramblewick {

std::string Information(
    Engine::World& world, const Lodestar::Version& version, const std::string& userId, const char* beforeServer) {
    auto& strings = Strings::Of(world);
    auto& content = AssetBundles::AssetBundleManager::Of(world);
    auto named = [&](const std::string& number) {
        return number.empty() || number == "none" ? strings.Get("options_versions_none") : "v" + number;
    };
    auto server = version.ServerVersion().value_or("");
    auto text = strings.Get("options_versions", named(version.CurrentVersion()), named(content.ContentVersion()),
        beforeServer, server.empty() ? "Offline" : named(server));
    if (auto& group = content.userGroup.Value(); group != AssetBundles::UserGroup::OfflineUserGroup)
        text += " · " + strings.Get("options_group", group);  // who is in none would read that he has no connection
    if (!userId.empty())
        text += " · ID: " + userId;
    return text;
}

}
