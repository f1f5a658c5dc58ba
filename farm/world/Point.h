/*
 * Gives the farm whole-number grid coordinates with the arithmetic and neighbours they need, plus
 * a rectangle of cells and a line in world space. Points are plain values, compared exactly and
 * hashed by both coordinates, so they can serve as keys of hashed containers. Lines are compared
 * with a tolerance and have no hash.
 */
#pragma once
#include "engine/base/Math.h"
#include "engine/base/Reflect.h"

namespace Bramblewick::Farm {

// A place on one of the farm's grids; x runs along the world's x, y along its z. Not the board's Match3::Point.
struct Point {
    std::int32_t x = 0, y = 0;
    REFLECT(x, y)

    void Set(int newX, int newY) { *this = {newX, newY}; }
    Point Clone() const { return *this; }
    Point Abs() const { return {std::abs(x), std::abs(y)}; }
    Engine::Vec2 AsVector2() const { return {float(x), float(y)}; }
    Point Top() const { return {x, y + 1}; }
    Point Bottom() const { return {x, y - 1}; }
    Point Right() const { return {x + 1, y}; }
    Point Left() const { return {x - 1, y}; }
    Point ReverseTop() const { return Bottom(); }
    Point ReverseBottom() const { return Top(); }
    Point ReverseRight() const { return Left(); }
    Point ReverseLeft() const { return Right(); }
    static constexpr Point Zero() { return {0, 0}; }
    static constexpr Point One() { return {1, 1}; }
    // Computed in 32 bits, so the sum must stay below 2^31: 32767 on both axes still fits.
    std::int32_t SqrMagnitude() const { return x * x + y * y; }
    Engine::Vec2 Distance(Point other) const { return (*this - other).Abs().AsVector2(); }  // along each axis
    std::string ToString() const { return "[" + std::to_string(x) + "," + std::to_string(y) + "]"; }

    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point p, int factor) { return {p.x * factor, p.y * factor}; }
    friend Point operator*(int factor, Point p) { return p * factor; }
    friend Point operator/(Point p, int divisor) { return {p.x / divisor, p.y / divisor}; }  // towards zero
    friend bool operator==(Point, Point) = default;
};

// A rectangle of cells.
struct IntRect {
    Point position, size;  // its lowest corner
    REFLECT(position, size)

    Point Center() const { return position + size / 2; }
    int xMin() const { return position.x; }
    int yMin() const { return position.y; }
    // With position 0 and size 2 this is 2, and Contains accepts 0, 1 and 2: one cell more than
    // the size.
    int xMax() const { return position.x + size.x; }
    int yMax() const { return position.y + size.y; }
    // Both maxima are inside.
    bool Contains(Point p) const { return p.x >= xMin() && p.x <= xMax() && p.y >= yMin() && p.y <= yMax(); }
};

struct Line {
    Engine::Vec3 start{0}, finish{0};
    friend bool operator==(const Line& a, const Line& b) {
        // The squared distance spares a root: below 1e-10 means the points lie less than 0.00001
        // units apart.
        auto same = [](Engine::Vec3 p, Engine::Vec3 q) { return glm::dot(p - q, p - q) < 1e-10f; };
        return same(a.start, b.start) && same(a.finish, b.finish);
    }
};

}

template <> struct std::hash<Bramblewick::Farm::Point> {
    std::size_t operator()(Bramblewick::Farm::Point p) const noexcept {
        // x fills the upper half and y the lower. Without the cast to 32 unsigned bits a negative
        // y would spread its sign over x: (1, -1) must give 0x00000001FFFFFFFF.
        return std::hash<std::uint64_t>()(std::uint64_t(std::uint32_t(p.x)) << 32 | std::uint32_t(p.y));
    }
};
