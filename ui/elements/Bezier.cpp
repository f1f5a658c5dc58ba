/*
 * Evaluates a cubic curve from four points and samples it at even steps of t, which are not even
 * distances.
 */
#include "ui/elements/Bezier.h"

namespace Bramblewick {

using Engine::Vec3;

Vec3 Bezier::Evaluate(float t) const {
    float s = 1 - t;
    return s * s * s * points[0] + 3 * s * s * t * points[1] + 3 * s * t * t * points[2] + t * t * t * points[3];
}

std::vector<Vec3> Bezier::GetPath(int count) const {
    std::vector<Vec3> path;
    // Dividing by count - 1 puts the last sample at t = 1: a count of 3 gives 0, 0.5 and 1. A
    // count of 1 gives the start alone, 0 an empty path.
    for (int i = 0; i < count; ++i)
        path.push_back(Evaluate(count > 1 ? float(i) / float(count - 1) : 0));
    return path;
}

void Bezier::ChangePoint(int index, Vec3 value) {
    if (index >= 0 && index < int(points.size()))
        points[std::size_t(index)] = value;
}

}
