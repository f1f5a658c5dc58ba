#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

// A swap by hand: two bonuses combine, or one goes off, or a match comes about, or the chips go back.
struct SwapMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    static bool CanSwapPositions(const Field& field, Point from, Point to);
    void Process(Point from, Point to);
    bool IsMoveGivesMatch(Point from, Point to);

private:
    std::vector<MatchLine> matches;
};

}
