#include "ui/elements/CatmullRomSpline.h"
#include "framework/core/Check.h"
#include <algorithm>
#include <cmath>

namespace Bramblewick {

using Engine::Vec3;

void CatmullRomSpline::Init(std::span<const Vec3> from) {
    Check::True(from.size() > 3, "Actual bool is false");
    points.assign(from.begin(), from.end());
}

Vec3 CatmullRomSpline::GetPoint(float t) const {
    Check::True(points.size() > 3, "Actual bool is false");
    int n = int(points.size());
    float step = 1 / float(n - 1);
    int first = std::clamp(int(std::floor(t / step)) - 2, 0, n - 1);
    auto point = [&](int i) { return points[std::size_t(std::min(first + i, n - 4 + i))]; };
    float from = step * float(first);
    return GetPoint(point(0), point(1), point(2), point(3), from + (t - from) / (3 * step));
}

Vec3 CatmullRomSpline::GetPoint(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
    return 0.5f *
        (2.0f * p1 + (p2 - p0) * t + (2.0f * p0 - 5.0f * p1 + 4.0f * p2 - p3) * (t * t) +
            (-p0 + 3.0f * p1 - 3.0f * p2 + p3) * (t * t * t));
}

}
