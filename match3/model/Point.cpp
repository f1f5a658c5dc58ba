#include "framework/core/Check.h"
#include "match3/model/Require.h"

namespace Bramblewick {

float GetDefaultRotation(Direction d) {
    return d == Direction::Up ? 180.0f : d == Direction::Left ? 270.0f : d == Direction::Right ? 90.0f : 0.0f;
}

Direction GetClockWise(Direction d) {
    constexpr Direction next[] = {Direction::Left, Direction::Right, Direction::Up, Direction::Down, Direction::None};
    return next[int(d)];
}
Direction GetCounterClockWise(Direction d) {
    constexpr Direction next[] = {Direction::Right, Direction::Left, Direction::Down, Direction::Up, Direction::None};
    return next[int(d)];
}
Direction GetOpposite(Direction d) {
    constexpr Direction other[] = {Direction::Up, Direction::Down, Direction::Right, Direction::Left, Direction::None};
    return other[int(d)];
}

}

namespace Bramblewick::Match3 {

Point Point::Rotate(int degrees) const {
    if (degrees == 0)
        return *this;
    double a = degrees * 3.14159265358979323846 / 180, c = std::cos(a), s = std::sin(a);
    return {int(std::nearbyint(x * c - y * s)), int(std::nearbyint(x * s + y * c))};
}

std::string Point::ToString() const { return "[" + std::to_string(x) + "," + std::to_string(y) + "]"; }

std::vector<Point> Point::GetNextPointsByDirection(Point start, Point max, Direction d) {
    std::vector<Point> points;
    if (d == Direction::None)
        return points;
    for (Point p = start.NextPoint(d);
        p.x >= 0 && p.y >= 0 && (d != Direction::Down || p.x <= max.x) && (d != Direction::Right || p.y <= max.y);
        p = p.NextPoint(d))
        points.push_back(p);
    return points;
}

void Fail(std::string_view message, std::initializer_list<Point> points) {
    std::string text(message);
    int n = 0;
    for (Point p : points) {
        std::string mark = "{" + std::to_string(n++) + "}";
        if (auto at = text.find(mark); at != text.npos)
            text.replace(at, mark.size(), p.ToString());
    }
    throw CheckingException(text);
}

}
