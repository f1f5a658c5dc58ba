#include "match3/model/Layers.h"

namespace Bramblewick::Match3 {

Obstacle::Obstacle(Point b, Point e, int v, bool i) : begin(b), end(e), value(v), inverse(i) {
    Point d = end - begin;
    using enum Bramblewick::Direction;
    if (d.x == 0)
        direction = d.y > 0 ? Right : Left;
    else if (d.y == 0)
        direction = d.x > 0 ? Down : Up;
}

}
