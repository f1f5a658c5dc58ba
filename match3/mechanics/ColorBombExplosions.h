#pragma once
#include "match3/mechanics/Explosion.h"

namespace Bramblewick::Match3 {

// A colour bomb reaches for chips all over the board: alone, with a partner, or with another of its kind.
class ColorBombExplosions : Explosion {
public:
    explicit ColorBombExplosions(Level& l) : Explosion(l) {}
    void Alone(const Delays& delays, Point start, const std::vector<Point>& points);
    void Pair(
        const Delays& delays, Point start, ComboChip partner, const std::vector<Point>& points, bool createsBonuses);
    void Two(const Delays& delays, Point start, Point other);
};

}
