#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

// Gravity: each chip moves by one cell a tick, straight if it can, else diagonally into what nothing feeds from above.
struct FallMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    // Both are told the places that a chip may fall to; the first keeps them up to date.
    bool IterateFalling(PlaceSet& open);                           // one pass; whether another one is needed
    void LandChips(const PlaceSet& fallen, const PlaceSet& open);  // those that have moved and will not move on

private:
    bool CheckFallAbility(Point to, const PlaceSet& open) const {
        return open.Has(to) || (hasGrass && LeadsThroughGrass(to, open));
    }
    bool LeadsThroughGrass(Point to, const PlaceSet& open) const;
    Point FindNextPosition(Point p, const Chip& chip, const PlaceSet& open) const;
    bool hasGrass = field.Any([](Point, const Chip&, const Cell& c) { return c.Blocker.IsTypeOf(BlockerType::Grass); });
    bool allDown =
        !field.Any([](Point, const Chip&, const Cell& c) { return c.IsFieldish() && c.Direction != Direction::Down; });
    bool WouldFallForward(Point p, const PlaceSet& open) const;
    bool CanFallDiagonally(Point from, Point to, const PlaceSet& open) const;
    bool IsFallingFromTop(Point origin, Point to, const PlaceSet& open) const;
};

}
