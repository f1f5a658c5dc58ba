#include "match3/model/HiddenObject.h"

namespace Bramblewick::Match3 {

std::vector<Point> HiddenObjectSettings::Positions() const {
    std::vector<Point> all;
    for (int x = 0; x < 2 * int(size); ++x)
        for (int y = 0; y < int(size); ++y)
            all.push_back(leftTopAngle + Point{x, y}.Rotate(rotation));
    return all;
}

}
