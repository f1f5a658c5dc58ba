#pragma once
#include "engine/base/Math.h"
#include <vector>

namespace Engine {

enum class PathShape : std::uint8_t { Straight, Smooth };  // smooth: a Catmull-Rom curve through all points
ENUM(PathShape, Straight, Smooth)

// A way through points that can be walked at an even pace.
class Path {
public:
    Path() = default;
    // resolution: samples between two points of a smooth path.
    explicit Path(
        std::vector<Vec3> points, PathShape shape = PathShape::Straight, bool closed = false, int resolution = 10);
    float Length() const { return samples.empty() ? 0 : samples.back().distance; }
    Vec3 At(float share) const;         // 0: the first point, 1: the end
    Vec3 Direction(float share) const;  // of length 1; 0 on a path without length
private:
    struct Sample {
        Vec3 point;
        float distance;
    };
    std::vector<Sample> samples;
    std::size_t Find(float distance) const;
};

}
