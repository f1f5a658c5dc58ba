#pragma once
#include "match3/model/Point.h"

namespace Bramblewick::Match3 {

enum class HiddenObjectSize : std::int8_t { Undefined, Small, Medium, Large };
ENUM(HiddenObjectSize, Undefined, Small, Medium, Large)

// A thing buried under the tiles and blockers of a patch: 2 x 1 cells when small, 4 x 2, 6 x 3, turned about its
// corner.
struct HiddenObjectSettings {
    Point leftTopAngle;
    int rotation = 0;  // degrees
    HiddenObjectSize size = HiddenObjectSize::Undefined;
    REFLECT(leftTopAngle, rotation, size)

    bool IsDefined() const { return size != HiddenObjectSize::Undefined; }
    float InvertedSize() const { return float(size) / 3; }
    Point Rectangle() const { return {2 * int(size), int(size)}; }
    Point Diagonal() const { return Rectangle() - Point::One; }
    Point RightBottomAngle() const { return leftTopAngle + Diagonal().Rotate(rotation); }
    Point Min() const {
        auto a = leftTopAngle, b = RightBottomAngle();
        return {std::min(a.x, b.x), std::min(a.y, b.y)};
    }
    Point Max() const {
        auto a = leftTopAngle, b = RightBottomAngle();
        return {std::max(a.x, b.x), std::max(a.y, b.y)};
    }
    std::vector<Point> Positions() const;  // the covered cells
    bool Contains(Point p) const {
        auto a = Min(), b = Max();
        return p.x >= a.x && p.x <= b.x && p.y >= a.y && p.y <= b.y;
    }
};

struct HiddenObject {
    HiddenObjectSettings settings;
    bool Collected = false;
};

}
