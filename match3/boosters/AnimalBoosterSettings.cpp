/*
 * Looks up a booster's pictures and checks the numbers that price and shorten an animal's rest.
 * The checks protect the arithmetic in AnimalBoosters, which divides the reset cost into whole
 * steps.
 */
#include "match3/boosters/AnimalBoosterSettings.h"
#include "framework/core/Check.h"
#include <algorithm>

namespace Bramblewick::Match3 {

const AnimalBoosterIcon& AnimalBoosterSettings::IconsOf(BoosterType type) const {
    // Static, because the function returns a reference that must outlive the call.
    static const AnimalBoosterIcon none;
    auto found = std::ranges::find(icons, type, &AnimalBoosterIcon::boosterType);
    return found == icons.end() ? none : *found;
}

void AnimalBoosterSettings::Validate() const {
    auto positive = [](int value, const char* name) {
        // Zero passes; only negative numbers throw.
        Check::True(value >= 0, std::string("AnimalBoosterSettings: ") + name + " must be positive value");
    };
    positive(cooldownHours, "CooldownHours");
    positive(cooldownResetCost, "CooldownResetCost");
    positive(cooldownResetStepCost, "cooldownResetStep");
    positive(cooldownResetMinCost, "cooldownResetMinCost");
    positive(cooldownDecreaseHours, "cooldownDecreaseHours");
    Check::True(cooldownResetMinCost <= cooldownResetStepCost,
        "AnimalBoosterSettings: cooldownResetMinCost must be less or greater than cooldownResetStepCost");
    // A step of 0 is tested first, since % by zero is undefined. With a step of 20, a cost of 60
    // passes and 50 throws.
    Check::True(cooldownResetStepCost == 0 ? cooldownResetCost == 0 : cooldownResetCost % cooldownResetStepCost == 0,
        "AnimalBoosterSettings: cooldownResetCost must be multiple to cooldownResetStepCost");
}

}
