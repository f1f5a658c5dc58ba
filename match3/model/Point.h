#pragma once
#include "engine/base/Reflect.h"
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <string>
#include <vector>

namespace Bramblewick {

enum class Direction : std::int8_t { Down, Up, Left, Right, None };
ENUM(Direction, Down, Up, Left, Right, None)

Direction GetClockWise(Direction d);  // Down -> Left -> Up -> Right -> Down
Direction GetCounterClockWise(Direction d);
Direction GetOpposite(Direction d);
float GetDefaultRotation(Direction d);  // of what is drawn facing down, in degrees
inline bool IsOpposite(Direction a, Direction b) { return a != Direction::None && GetOpposite(a) == b; }

}

namespace Bramblewick::Match3 {

// A position of the field: x is the row (0 = top), y the column (0 = left). Sizes are (rows, columns).
struct Point {
    int x = 0, y = 0;

    static const Point Zero, One;
    static const Point Default;  // "no point"
    // The four orthogonal offsets in (x, y): they don't follow the screen. For steps on the field use NextPoint.
    static const Point Up, Down, Left, Right;

    constexpr auto operator<=>(const Point&) const = default;  // a total order: x first
    constexpr Point operator+(Point o) const { return {x + o.x, y + o.y}; }
    constexpr Point operator-(Point o) const { return {x - o.x, y - o.y}; }
    constexpr Point operator*(Point o) const { return {x * o.x, y * o.y}; }
    constexpr Point operator*(int n) const { return {x * n, y * n}; }
    constexpr Point operator/(int n) const { return {x / n, y / n}; }

    Point Abs() const { return {std::abs(x), std::abs(y)}; }
    constexpr Point Normalized() const { return {(x > 0) - (x < 0), (y > 0) - (y < 0)}; }
    constexpr Point Inverted() const { return {y, x}; }
    int MaxLength() const { return std::max(std::abs(x), std::abs(y)); }
    int MinLength() const { return std::min(std::abs(x), std::abs(y)); }
    int Square() const { return (std::abs(x) + 1) * (std::abs(y) + 1); }  // cells of the rectangle it spans
    constexpr int SquareLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(float(SquareLength())); }
    constexpr bool IsNull() const { return x == 0 && y == 0; }
    constexpr bool IsDefault() const;
    constexpr bool OnSameRow(Point o) const { return x == o.x; }
    constexpr bool OnSameLine(Point o) const { return x == o.x || y == o.y; }

    constexpr Point NextPoint(Direction d) const {
        switch (d) {
        case Direction::Down: return {x + 1, y};
        case Direction::Up: return {x - 1, y};
        case Direction::Left: return {x, y - 1};
        case Direction::Right: return {x, y + 1};
        default: return *this;
        }
    }
    constexpr Point LastPoint(Direction d) const { return *this + *this - NextPoint(d); }
    // The cell diagonally ahead along the gravity, on one side (1) or the other (-1).
    constexpr Point DiagonalPoint(Direction d, int side) const {
        switch (d) {
        case Direction::Down: return {x + 1, y + side};
        case Direction::Up: return {x - 1, y - side};
        case Direction::Left: return {x - side, y - 1};
        case Direction::Right: return {x + side, y + 1};
        default: return *this;
        }
    }
    Point Rotate(int degrees) const;  // about (0, 0), to the nearest cell
    std::string ToString() const;     // "[2,5]"
    // All points beyond start in the direction, nearest first, up to and including max's row or column.
    static std::vector<Point> GetNextPointsByDirection(Point start, Point max, Direction d);
};
inline constexpr Point Point::Zero{0, 0}, Point::One{1, 1}, Point::Default{2147483647, 2147483647};
inline constexpr Point Point::Up{0, 1}, Point::Down{0, -1}, Point::Left{-1, 0}, Point::Right{1, 0};
constexpr bool Point::IsDefault() const { return *this == Default; }

}

template <> struct Engine::Reflection<Bramblewick::Match3::Point>
    : Engine::RowReflection<Bramblewick::Match3::Point, int> {};  // [2,5]
