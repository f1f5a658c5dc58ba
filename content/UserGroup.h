#pragma once
#include "engine/base/Object.h"
#include <optional>
#include <string>

namespace Bramblewick::AssetBundles {

// The test group whose content this player sees; kept in "usergroup.txt". It is part of paths, so only letters, digits,
// "_" and "-" are taken, and anything else counts as "offline".
class UserGroup : public Engine::Object {
public:
    static constexpr const char* OfflineUserGroup = "offline";
    const std::string& Value();
    void SetValue(std::string group);
    std::string UserGroupFilePath() const;
private:
    std::optional<std::string> chosenUserGroup;
};

}
