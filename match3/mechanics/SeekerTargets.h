#pragma once
#include "match3/mechanics/Level.h"

namespace Bramblewick::Match3 {

// Where seekers fly: to what the level needs most, as its priorities say.
class SeekerTargets {
public:
    explicit SeekerTargets(const Level& l) : level(l), field(l.field) {}
    // Fewer than `count` when there are no more. One that carries a bonus needs a chip that can become it.
    std::vector<Point> FindPossibleTargets(int count, std::vector<Point> except, bool carriesBonus) const;

private:
    Point FindTargetWithPriorities(const std::vector<Point>& except, bool carriesBonus) const;
    std::vector<Point> Candidates(SeekerPriority priority) const;

    const Level& level;
    const Field& field;
};

}
