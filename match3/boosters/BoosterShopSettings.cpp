#include "match3/boosters/BoosterShopSettings.h"
#include "framework/core/Check.h"
#include <algorithm>

namespace Bramblewick::Match3 {

const BoosterPack& BoosterShopSettings::GetBoosterPack(BoosterPackType type) const {
    auto found = std::ranges::find(boosterPacks, type, &BoosterPack::type);
    Check::True(found != boosterPacks.end(), "Can not find " + Engine::ToText(type) + " Booster Pack");
    return *found;
}

BoosterPackType BoosterShopSettings::GetBoosterSimplePackType(BoosterType booster) const {
    auto type = BoosterPackType(int(booster));
    Check::True(std::ranges::find(boosterPacks, type, &BoosterPack::type) != boosterPacks.end(),
        "Can not find Booster Pack for " + Engine::ToText(booster) + " Booster");
    return type;
}

}
