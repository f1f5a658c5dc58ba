#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

// Gravity: each chip moves by one cell a tick, straight if it can, else diagonally into what nothing feeds from above.
struct FallMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    bool IterateFalling();  // one pass; whether anything moved
    void LandChips();       // those that have moved and will not move on
    bool WouldFall(Point p) const { return WouldFallForward(p) || WouldFallDiagonally(p); }

private:
    bool CheckFallAbility(Point to) const;
    Point FindNextPosition(Point p, const Chip& chip) const;
    bool hasGrass = field.Any([](Point, const Chip&, const Cell& c) { return c.Blocker.IsTypeOf(BlockerType::Grass); });
    bool allDown =
        !field.Any([](Point, const Chip&, const Cell& c) { return c.IsFieldish() && c.Direction != Direction::Down; });
    bool WouldFallForward(Point p) const;
    bool WouldFallDiagonally(Point p) const;
    bool CanFallDiagonally(Point from, Point to) const;
    bool IsFallingFromTop(Point origin, Point to) const;
};

}
