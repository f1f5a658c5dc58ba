#pragma once
#include "framework/core/BaseBehaviour.h"

namespace Engine {
class Random;
}

namespace Bramblewick::Events {

// Where the puppies stand while a level is the next one: in a ring around it, in the object's own plane.
class WaypointBehaviour : public BaseBehaviour {
public:
    float innerRadius = 1.7f, outerRadius = 2.6f;
    float free = 1.3f;  // nobody stands before the middle, so far to each side: its number can be read

    Engine::Vec3 GetLocation() const { return object().WorldPosition(); }
    Engine::Vec3 GetRandomPointAround(Engine::Random& random) const;
    // The farthest from all that are taken, of what chance has found.
    Engine::Vec3 GetFreePoint(Engine::Random& random, const std::vector<Engine::Vec3>& taken,
        const std::function<bool(Engine::Vec3)>& isAllowed = {}) const;

    COMPONENT(WaypointBehaviour, BaseBehaviour)
    REFLECT(innerRadius, outerRadius, free)
};

}
