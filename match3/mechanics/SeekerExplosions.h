#pragma once
#include "match3/mechanics/Explosion.h"
#include "match3/mechanics/SeekerTargets.h"

namespace Bramblewick::Match3 {

// Seekers rise, fly to their targets and hit them there. A target is locked from the start to the landing.
class SeekerExplosions : Explosion {
public:
    explicit SeekerExplosions(Level& l) : Explosion(l), finder(l) {}
    void SetTargetCounts(int alone, int pair) {
        seekerTargets = alone;
        pairTargets = pair;
    }
    void One(const Delays& delays, Point p) { Seekers(delays, p, TargetCount(1, seekerTargets, p), false); }
    void Box(const Delays& delays, Point p) { Seekers(delays, p, 3, false); }
    void WithBonus(const Delays& delays, Point p) { Seekers(delays, p, 1, true); }
    void Two(const Delays& delays, Point p);

private:
    int TargetCount(int usual, int powered, Point p) const;
    void Seekers(const Delays& delays, Point p, int count, bool carriesBonus);
    void FireSeeker(const Delays& delays, Point origin, const std::vector<Point>& targets);
    void FireSeekerWithBonus(const Delays& delays, Point p, const std::vector<Point>& targets);
    void LockTarget(Point target, const Delays& delays);
    void Land(Point target, BaseChip seeker, Point origin, const ChipPtr& chip, Cell* cell);

    SeekerTargets finder;
    int seekerTargets = 1, pairTargets = 3;
};

}
