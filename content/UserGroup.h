#pragma once
#include "engine/base/Event.h"
#include <map>
#include <optional>
#include <string>

namespace Bramblewick::AssetBundles {

// The test group whose content this player sees; kept in "usergroup.txt". It is part of paths, so only letters, digits,
// "_" and "-" are taken, and anything else counts as "offline".
class UserGroup : public Engine::Object {
public:
    static UserGroup& Of(Engine::World& world);  // of this player
    static constexpr const char* OfflineUserGroup = "offline";
    const std::string& Value();
    void SetValue(std::string group);
    // Chooses from the game server's table: its keys are compared with the last character of the social user id.
    // Without a match the first group of the manifest will do, else "offline".
    void Update(const std::map<std::string, std::string>& userGroups, const std::string& socialUserId,
        const class ABManifest* manifest);
    Engine::Event<const char*> OnChange;  // "remove" when a group is left, "add" when one is joined: for reports
    std::string UserGroupFilePath() const;

private:
    std::optional<std::string> chosenUserGroup;
};

}

namespace Bramblewick {
using AssetBundles::UserGroup;
}
