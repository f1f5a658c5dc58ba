/*
 * Stores a way as samples with their running distance from the start, so that equal shares cover
 * equal lengths. The constructor lays the samples; At and Direction turn a share into a distance
 * and let Find pick the piece it falls on.
 */
#include "engine/anim/Path.h"
#include <algorithm>

namespace Engine {

static Vec3 OnCurve(Vec3 a, Vec3 b, Vec3 c, Vec3 d, float t) {  // from b to c
    return 0.5f *
        (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * t * t +
            (3.0f * b - a - 3.0f * c + d) * t * t * t);
}

Path::Path(std::vector<Vec3> points, PathShape shape, bool closed, int resolution) {
    int count = int(points.size());
    if (!count)
        return;
    // Neighbours beyond the ends wrap on a closed path and repeat the end point on an open one: of
    // 4 points, at(-1) is point 3 or point 0.
    auto at = [&](int i) { return points[std::size_t(closed ? (i + count) % count : std::clamp(i, 0, count - 1))]; };
    samples.push_back({points[0], 0});
    auto add = [&](Vec3 point) {
        float step = glm::distance(point, samples.back().point);
        // A point equal to the last one is dropped, as a piece without length would make At divide
        // by 0.
        if (step > 0)
            samples.push_back({point, samples.back().distance + step});
    };
    for (int i = 0; i < (closed ? count : count - 1); ++i) {
        if (shape == PathShape::Smooth && count > 2)
            for (int s = 1; s < resolution; ++s)
                add(OnCurve(at(i - 1), at(i), at(i + 1), at(i + 2), float(s) / float(resolution)));
        add(at(i + 1));
    }
}

std::size_t Path::Find(float distance) const {  // the sample that ends the piece
    // Starts at the second sample because callers use the one before the result; they must make
    // sure that there are two.
    auto found =
        std::lower_bound(samples.begin() + 1, samples.end(), distance, [](auto& s, float d) { return s.distance < d; });
    return std::size_t(std::min(found, samples.end() - 1) - samples.begin());
}

Vec3 Path::At(float share) const {
    if (samples.size() < 2)
        return samples.empty() ? Vec3(0) : samples[0].point;
    float distance = share * Length();
    auto& to = samples[Find(distance)];
    auto& from = (&to)[-1];
    // With samples at distances 0, 4 and 10, share 0.5 is distance 5, a sixth of the second piece.
    // Share 1.2 extends that piece to 12.
    return from.point +
        (to.point - from.point) * ((distance - from.distance) / (to.distance - from.distance));  // overshoots, too
}

Vec3 Path::Direction(float share) const {
    if (samples.size() < 2)
        return Vec3(0);
    auto to = Find(share * Length());
    return glm::normalize(samples[to].point - samples[to - 1].point);
}

}
