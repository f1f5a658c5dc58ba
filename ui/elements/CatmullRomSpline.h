#pragma once
#include "engine/base/Math.h"
#include <span>
#include <vector>

namespace Bramblewick {

// A curve led by at least four points. For an even pace through all points of a way there is Engine::Path. Nothing uses
// it yet.
class CatmullRomSpline {
public:
    CatmullRomSpline() = default;
    explicit CatmullRomSpline(std::span<const Engine::Vec3> points) { Init(points); }
    void Init(std::span<const Engine::Vec3> points);  // throws CheckingException when there are fewer
    Engine::Vec3 GetPoint(float t) const;             // t: 0..1
    // From p1 at t = 0 to p2 at t = 1.
    static Engine::Vec3 GetPoint(Engine::Vec3 p0, Engine::Vec3 p1, Engine::Vec3 p2, Engine::Vec3 p3, float t);

private:
    std::vector<Engine::Vec3> points;
};

}
