#include "match3/boosters/BoosterSettings.h"
#include "framework/core/Check.h"
#include <algorithm>

namespace Bramblewick::Match3 {

int BoosterSettings::GetBoosterCountApply(BoosterType type) const {
    auto found = std::ranges::find(boosters, type, &Booster::type);
    Check::True(found != boosters.end(), "BoosterSettings has no count for " + Engine::ToText(type));
    return found->countApply;
}

int BoosterSettings::GetAnimalBoosterRechargeCount(BoosterType type) const {
    auto found = std::ranges::find(AnimalBoosterRecharge, type, &Booster::type);
    return found == AnimalBoosterRecharge.end() ? 0 : found->countApply;
}

}
