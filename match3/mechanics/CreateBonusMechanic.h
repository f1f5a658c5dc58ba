#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

// Matches become bonuses, by the patterns of the settings in their order; what is left is removed.
struct CreateBonusMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    bool ActivateCombinations();           // whether any pair went off
    bool FindMatches(bool shouldDestroy);  // whether any match is left to be destroyed
    bool HasMatches() const { return lastFoundMatches > 0; }

private:
    void CheckLines(BonusPattern pattern);
    void CheckCrosses();
    bool CouldCreateBonus(const std::vector<Point>& points) const;
    void MakeBonus(BonusPattern pattern, std::vector<Point> shape);
    Point CalculateNewBonusPosition(const std::vector<Point>& shape) const;
    std::vector<MatchLine> matches;
    int lastFoundMatches = 0;
};

}
