#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

// Bonuses that wait, cells that are locked for a while, and taps on bonuses.
struct BonusChipMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    bool bonusesBlocked = false;
    bool UpdateTimers();  // whether a bonus went off or a cell was unlocked
    bool CanActivateBonus(Point p) const { return field.IsSwapAllowed(p) && field.IsApplicableBonus(p); }
    void DoubleTapActivate(Point p);
};

}
