#pragma once
#include "match3/mechanics/Level.h"

namespace Bramblewick::Match3 {

// The cells that an explosion reaches, row by row.
class ExplosionShapes {
public:
    explicit ExplosionShapes(const Level& l) : level(l), field(l.field) {}
    std::vector<Point> HorizontalLine(Point p, int width, Point other = Point::Default) const;
    std::vector<Point> VerticalLine(Point p, int width, Point other = Point::Default) const;
    std::vector<Point> Square(Point p, int radius) const;
    std::vector<Point> Rhombus(Point p, int radius) const;
    std::vector<Point> GetRandomChipTypePoints() const;
    // Of a colour bomb at one of the two points, with its partner at the other.
    std::vector<Point> ColorBombTargets(ChipType partner, Point a, Point b) const;

private:
    template <class F>
    std::vector<Point> Shape(Point origin, Point from, Point to, std::initializer_list<Point> except, F&& inside) const;
    void FilterPointsWithBlocker(Point origin, std::vector<Point>& points) const;
    std::vector<Point> GetSameTypeChipsPositions(std::initializer_list<ChipType> types) const;

    const Level& level;
    const Field& field;
};

}
