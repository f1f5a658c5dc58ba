#pragma once
#include "framework/core/BaseSettingsAsset.h"

namespace Bramblewick::User {

// What a new player begins with: assets/resources/UserSettingsContainer.json.
class UserSettingsContainer : public BaseSettingsAsset {
public:
    std::int32_t diamonds = 0;
    std::int32_t coins = 0, currentNumberFarm = 0;  // not used
    std::string userName, avatar;
    std::int32_t fBLoginReward = 0;  // diamonds for the first social login
    REFLECT(coins, diamonds, userName, avatar, currentNumberFarm, fBLoginReward)
};

struct AvatarData {
    std::string Id;
    std::int32_t Level = 0, Cost = 0;
    std::string sprite;
    REFLECT(Id, Level, Cost, sprite)
};

// The pictures that a player may choose for himself: assets/resources/AvatarDataContainer.json.
class AvatarDataContainer : public BaseSettingsAsset {
public:
    std::vector<AvatarData> avatarList;
    REFLECT(avatarList)
    const AvatarData* GetAvatarData(std::string_view id) const;  // nullptr: there is none
    std::vector<std::string> AvatarKeys() const;
};

}
