#include "farm/world/terrain/Polygon.h"
#include "engine/anim/Path.h"
#include <algorithm>
#include <numbers>

namespace Bramblewick::Farm::Polygon {

using Engine::Vec2, Engine::Vec3;

static float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

float Area(const Points& shape) {
    float twice = 0;
    for (std::size_t i = 0; i < shape.size(); ++i)
        twice += Cross(shape[i], shape[(i + 1) % shape.size()]);
    return twice / 2;
}

// Cuts off one corner after the other.
std::vector<std::uint16_t> Triangles(const Points& shape) {
    std::vector<std::uint16_t> left(shape.size()), triangles;
    for (std::size_t i = 0; i < left.size(); ++i)
        left[i] = std::uint16_t(i);
    auto isEar = [&](std::size_t i) {
        auto n = left.size();
        auto before = left[(i + n - 1) % n], at = left[i], after = left[(i + 1) % n];
        Vec2 a = shape[before], b = shape[at], c = shape[after];
        if (Cross(b - a, c - b) <= 0)
            return false;
        return std::ranges::none_of(left, [&](auto k) {
            Vec2 p = shape[k];
            return k != before && k != at && k != after && p != a && p != b && p != c && Cross(b - a, p - a) >= 0 &&
                Cross(c - b, p - b) >= 0 && Cross(a - c, p - c) >= 0;
        });
    };
    std::size_t at = 0, misses = 0;
    while (left.size() > 2) {
        auto n = left.size();
        at %= n;
        auto before = left[(at + n - 1) % n], after = left[(at + 1) % n];
        bool flat = std::abs(Cross(shape[left[at]] - shape[before], shape[after] - shape[left[at]])) < 1e-7f;
        if (!flat && !isEar(at)) {
            if (++misses > n)
                throw std::runtime_error("the outline crosses itself");
            ++at;
            continue;
        }
        if (!flat)
            triangles.insert(triangles.end(), {before, left[at], after});
        left.erase(left.begin() + std::ptrdiff_t(at));
        misses = 0;
        ++at;  // not always beside the last one: that would make slivers
    }
    return triangles;
}

Points Clip(Points convex, Vec2 min, Vec2 max) {
    for (int side = 0; side < 4; ++side) {
        int axis = side / 2;
        auto inside = [&](Vec2 p) { return side % 2 ? max[axis] - p[axis] : p[axis] - min[axis]; };
        Points kept;
        for (std::size_t i = 0; i < convex.size(); ++i) {
            Vec2 from = convex[i], to = convex[(i + 1) % convex.size()];
            float a = inside(from), b = inside(to);
            if (a >= 0)
                kept.push_back(from);
            if ((a < 0) != (b < 0))
                kept.push_back(from + (to - from) * (a / (a - b)));
        }
        convex = std::move(kept);
    }
    return convex.size() < 3 ? Points{} : convex;
}

bool Crosses(const Points& shape, Vec2 min, Vec2 max) {
    for (std::size_t i = 0; i < shape.size(); ++i) {
        Vec2 a = shape[i], way = shape[(i + 1) % shape.size()] - a;
        float from = 0, to = 1;  // the share of the side that lies inside
        for (int axis = 0; axis < 2; ++axis) {
            if (way[axis] == 0) {
                if (a[axis] < min[axis] || a[axis] > max[axis])
                    to = -1;
                continue;
            }
            float enter = (min[axis] - a[axis]) / way[axis], leave = (max[axis] - a[axis]) / way[axis];
            from = std::max(from, std::min(enter, leave));
            to = std::min(to, std::max(enter, leave));
        }
        if (from <= to)
            return true;
    }
    return false;
}

static Vec2 RightOf(Vec2 way) {
    float length = glm::length(way);
    return length > 0 ? Vec2(way.y, -way.x) / length : Vec2(0);
}

Points Outwards(const Points& shape) {
    Points ways;
    auto n = shape.size();
    for (std::size_t i = 0; i < n; ++i) {
        Vec2 before = RightOf(shape[i] - shape[(i + n - 1) % n]), after = RightOf(shape[(i + 1) % n] - shape[i]);
        Vec2 sum = before + after;
        ways.push_back(sum / std::max(glm::dot(sum, sum) / 2, 0.5f));
    }
    return ways;
}

// Without those points that nobody would miss: each lies nearly on the line between those that stay.
static Points Simplified(const Points& curve) {
    constexpr float missed = 0.012f;  // units: less than a pixel
    Points kept{curve.front()};
    std::size_t last = 0;
    for (std::size_t i = 2; i < curve.size(); ++i) {
        const Vec2 way = glm::normalize(curve[i] - curve[last]);
        for (std::size_t k = last + 1; k < i; ++k) {
            const Vec2 from = curve[k] - curve[last];
            if (std::abs(from.x * way.y - from.y * way.x) > missed) {
                last = i - 1;
                kept.push_back(curve[last]);
                break;
            }
        }
    }
    kept.push_back(curve.back());
    return kept;
}

Points Curve(const Points& through, bool closed) {
    std::vector<Vec3> points;
    for (Vec2 p : through)
        points.emplace_back(p.x, 0, p.y);
    Engine::Path path(std::move(points), Engine::PathShape::Smooth, closed);
    const int steps = std::max(int(path.Length() / 0.3f), 8);
    Points curve;
    for (int i = 0; i < steps + !closed; ++i) {
        Vec3 p = path.At(float(i) / float(steps));
        curve.emplace_back(p.x, p.z);
    }
    return Simplified(curve);
}

Points Rounded(const Points& shape, float radius) {
    Points round;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        Vec2 corner = shape[i];
        auto towards = [&](Vec2 next) {  // never beyond the middle of a side
            float length = glm::distance(corner, next);
            return corner + (next - corner) * (length > 0 ? std::min(radius / length, 0.499f) : 0);
        };
        Vec2 from = towards(shape[(i + shape.size() - 1) % shape.size()]), to = towards(shape[(i + 1) % shape.size()]);
        constexpr int steps = 8;
        for (int k = 0; k <= steps; ++k) {
            float t = float(k) / steps;
            round.push_back(glm::mix(glm::mix(from, corner, t), glm::mix(corner, to, t), t));
        }
    }
    return round;
}

Points Bends(const Points& way, float radius) {
    struct Bend {
        Vec2 corner, from, to, middle;
        float radius, turn;
    };
    auto bendAt = [&](Vec2 before, Vec2 corner, Vec2 after) {
        const Vec2 a = before - corner, b = after - corner;
        const float la = glm::length(a), lb = glm::length(b);
        const float half = std::acos(std::clamp(glm::dot(a, b) / (la * lb), -1.0f, 1.0f)) / 2;
        const float reach = std::min(radius / std::tan(half), 0.48f * std::min(la, lb));
        const float r = reach * std::tan(half);
        const Vec2 inwards = a / la + b / lb;
        const float length = glm::length(inwards);
        const Vec2 middle = corner + (length > 1e-4f ? inwards / length * (r / std::sin(half)) : Vec2(0));
        return Bend{corner, corner + a * (reach / la), corner + b * (reach / lb), middle, r,
            std::numbers::pi_v<float> - 2 * half};
    };
    // The corners of the legs lie further out than the points, so that the bends pass through these.
    Points corners = way;
    for (int round = 0; round < 4; ++round)
        for (std::size_t i = 1; i + 1 < way.size(); ++i) {
            const auto bend = bendAt(corners[i - 1], corners[i], corners[i + 1]);
            const Vec2 out = bend.corner - bend.middle;
            const float away = glm::length(out);
            if (bend.turn > 0.01f && away > 0)
                corners[i] = way[i] + out * ((away - bend.radius) / away);
        }
    Points line{way.front()};
    for (std::size_t i = 1; i + 1 < way.size(); ++i) {
        const auto bend = bendAt(corners[i - 1], corners[i], corners[i + 1]);
        const int steps = std::max(1, int(std::ceil(bend.turn / 0.16f)));
        const Vec2 start = bend.from - bend.middle;
        const Vec2 end = bend.to - bend.middle;
        const float side = start.x * end.y - start.y * end.x < 0 ? -1.0f : 1.0f;
        for (int k = 0; k <= steps; ++k) {
            const float angle = side * bend.turn * float(k) / float(steps), c = std::cos(angle), s = std::sin(angle);
            line.push_back(bend.turn > 0.01f ? bend.middle + Vec2(start.x * c - start.y * s, start.x * s + start.y * c)
                                             : bend.corner);
        }
    }
    line.push_back(way.back());
    return line;
}

Points Way(const Points& middle, float width) {
    Points right, left;
    for (std::size_t i = 0; i < middle.size(); ++i) {
        Vec2 side = RightOf(middle[std::min(i + 1, middle.size() - 1)] - middle[i ? i - 1 : 0]) * (width / 2);
        right.push_back(middle[i] + side);
        left.push_back(middle[i] - side);
    }
    right.insert(right.end(), left.rbegin(), left.rend());
    return right;
}

std::vector<std::uint16_t> TrianglesOfWay(const Points& way) {
    std::vector<std::uint16_t> triangles;
    for (std::size_t i = 0, across = way.size() - 1; i + 1 < across; ++i, --across)
        for (std::size_t corner : {i, i + 1, across, across, i + 1, across - 1})
            triangles.push_back(std::uint16_t(corner));
    return triangles;
}

}
