#include "economy/UserSettings.h"

namespace Bramblewick::User {

const AvatarData* AvatarDataContainer::GetAvatarData(std::string_view id) const {
    auto found = std::ranges::find(avatarList, id, &AvatarData::Id);
    return found == avatarList.end() ? nullptr : &*found;
}

std::vector<std::string> AvatarDataContainer::AvatarKeys() const {
    std::vector<std::string> keys;
    for (auto& avatar : avatarList)
        keys.push_back(avatar.Id);
    return keys;
}

}
