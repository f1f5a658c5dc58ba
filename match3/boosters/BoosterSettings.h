#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "kinds/BoosterType.h"

namespace Bramblewick::Match3 {

class BoosterSettings : public BaseSettingsAsset {  // assets/resources/BoosterSettings.json
public:
    struct Booster {
        BoosterType type{};
        std::int32_t countApply = 0;
        REFLECT(type, countApply)
    };
    // What one use brings: bombs on the board; for an animal's booster, how many the player gets when it opens.
    std::vector<Booster> boosters;
    std::vector<BoosterType> ActiveBoosters;     // used during a level: the slots of the bar, in their order
    std::vector<Booster> AnimalBoosterRecharge;  // what the end of each animal's rest brings
    REFLECT(boosters, ActiveBoosters, AnimalBoosterRecharge)

    int GetBoosterCountApply(BoosterType type) const;           // throws when the list lacks it
    int GetAnimalBoosterRechargeCount(BoosterType type) const;  // else 0
};

}
