#pragma once
#include "engine/scene/SceneObject.h"
#include <array>

namespace Bramblewick {

// A way from one place to another, bent by the two points between: a cubic curve. Places are the world's.
class Bezier : public Engine::Component {
public:
    std::array<Engine::Vec3, 4> points{Engine::Vec3(0), Engine::Vec3(0), Engine::Vec3(0), Engine::Vec3(0)};
    Engine::Vec3 Evaluate(float t) const;                // t: 0..1
    std::vector<Engine::Vec3> GetPath(int count) const;  // both ends included
    virtual void ChangePoint(int index, Engine::Vec3 value);
    virtual void UpdateSomePoints() {}  // those that follow from where things are now
    COMPONENT(Bezier, Engine::Component)
    REFLECT(points)
};

}
