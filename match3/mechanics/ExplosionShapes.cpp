/*
 * Turns the centre and size of an explosion into the list of board points it hits. The line,
 * square and rhombus methods choose a box, the points to leave out and a test, and hand these to
 * Shape, which scans the box and then drops what blockers shade. Targets of a colour bomb take
 * another way: they are gathered by chip type over the whole field, and no blocker shades them.
 * The field itself is read and not changed.
 */
#include "match3/mechanics/ExplosionShapes.h"

namespace Bramblewick::Match3 {

static bool IsExplodable(const Chip& chip) { return chip.IsAllowState() && !chip.MarkedToForceRemove(); }

// Both corners belong to the box, and it is clipped to the field, so callers may pass corners that
// lie outside.
template <class F> std::vector<Point> ExplosionShapes::Shape(
    Point origin, Point from, Point to, std::initializer_list<Point> except, F&& inside) const {
    std::vector<Point> points;
    for (int x = std::max(0, from.x); x <= std::min(to.x, field.SizeX() - 1); ++x)
        for (int y = std::max(0, from.y); y <= std::min(to.y, field.SizeY() - 1); ++y) {
            Point p{x, y};
            if (inside(p) && std::find(except.begin(), except.end(), p) == except.end() &&
                IsExplodable(field.Chips[p]) && field.Cells[p].IsFieldish())
                points.push_back(p);
        }
    FilterPointsWithBlocker(origin, points);
    return points;
}
static constexpr auto everywhere = [](Point) { return true; };

std::vector<Point> ExplosionShapes::HorizontalLine(Point p, int width, Point other) const {
    // The division rounds down: width 1 gives row p.x alone, while 2 and 3 both give the rows p.x
    // - 1 to p.x + 1.
    return Shape(p, {p.x - width / 2, 0}, {p.x + width / 2, field.SizeY()}, {p, other}, everywhere);
}
std::vector<Point> ExplosionShapes::VerticalLine(Point p, int width, Point other) const {
    return Shape(p, {0, p.y - width / 2}, {field.SizeX(), p.y + width / 2}, {p, other}, everywhere);
}
std::vector<Point> ExplosionShapes::Square(Point p, int r) const {
    return Shape(p, p - Point{r, r}, p + Point{r, r}, {p}, everywhere);
}
std::vector<Point> ExplosionShapes::Rhombus(Point p, int r) const {
    return Shape(p, p - Point{r, r}, p + Point{r, r}, {}, [&](Point q) {
        auto d = (q - p).Abs();
        // With r = 2 the offset (1, 1) is inside and (2, 1) is not. Unlike the other shapes, this
        // one leaves its centre in.
        return d.x + d.y <= r;
    });
}

// Some blockers shade what lies behind them, as seen from the origin.
void ExplosionShapes::FilterPointsWithBlocker(Point origin, std::vector<Point>& points) const {
    auto& types = level.settings.StoppableBlockers;
    if (!level.settings.StoppableBlockersEnabled || types.empty())
        return;
    std::vector<Point> blockers;
    // Blockers are sought among the points of the shape, so one that lies outside it, or whose
    // chip cannot explode, shades nothing.
    for (Point p : points)
        if (auto t = field.Cells[p].Blocker.Type();
            t != BlockerType::None && std::find(types.begin(), types.end(), t) != types.end())
            blockers.push_back(p);
    for (Point b : blockers) {
        Point away = (b - origin).Normalized();
        // A point goes if it lies in about the same direction from the blocker as the blocker does
        // from the origin. With origin (4, 4) and blocker (4, 6), point (4, 8) differs by 0 and
        // goes; (4, 5) gives (0, -1) against (0, 1), a length of 2, and stays. Blockers themselves
        // stay, even behind one another.
        std::erase_if(points, [&](Point p) {
            return std::find(blockers.begin(), blockers.end(), p) == blockers.end() &&
                ((p - b).Normalized() - away).MaxLength() <= 1;
        });
    }
}

static bool CouldExplode(const Chip& chip, const Cell& cell) {
    return IsExplodable(chip) && cell.IsMatchAllowed() && !cell.SwapLocked();  // locked: a seeker flies to this chip
}

std::vector<Point> ExplosionShapes::GetSameTypeChipsPositions(std::initializer_list<ChipType> types) const {
    std::vector<Point> points;
    field.ForEach([&](Point p, const Chip& c, const Cell& cell) {
        if (std::find(types.begin(), types.end(), c.Type()) != types.end() && CouldExplode(c, cell))
            points.push_back(p);
    });
    return points;
}

// All chips of one colour; each colour on the board is as likely as the others.
std::vector<Point> ExplosionShapes::GetRandomChipTypePoints() const {
    std::vector<ChipType> present;
    for (auto color : field.ChipTypes())
        if (field.Any(
                [&](Point, const Chip& c, const Cell& cell) { return c.Type() == color && CouldExplode(c, cell); }))
            present.push_back(color);
    // A colour is listed only if some chip of it passes CouldExplode, the same test that gathers
    // the points, so a picked colour yields at least one. With none listed, no pick is made.
    return present.empty() ? std::vector<Point>{} : GetSameTypeChipsPositions({level.random.Pick(present)});
}

std::vector<Point> ExplosionShapes::ColorBombTargets(ChipType partner, Point a, Point b) const {
    auto points = partner == ChipType::Colorless ? GetRandomChipTypePoints()
        : IsMovingBox(partner) ? GetSameTypeChipsPositions({ChipType::MovingBox, ChipType::MovingBox2})
                               : GetSameTypeChipsPositions({partner});
    // The bomb and its partner are taken out here, and a and b may come in either order.
    std::erase_if(points, [&](Point p) { return p == a || p == b || !field.Chips[p].IsColorBombComboAllowed(); });
    return points;
}

}
