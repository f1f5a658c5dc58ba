#include "events/adventure/map/WaypointBehaviour.h"
#include "engine/base/Random.h"
#include <numbers>

namespace Bramblewick::Events {

using namespace Engine;

Vec3 WaypointBehaviour::GetRandomPointAround(Random& random) const {
    constexpr float round = 2 * std::numbers::pi_v<float>;
    Vec2 point;
    do {
        const float angle = random.Range(0.0f, round);
        // Evenly over the ring's area.
        const float away = std::sqrt(random.Range(innerRadius * innerRadius, outerRadius * outerRadius));
        point = Vec2(std::sin(angle), std::cos(angle)) * away;
    } while (point.y < 0 && std::abs(point.x) < std::min(free, innerRadius));
    return object().ToWorld({point.x, 0, point.y});
}

Vec3 WaypointBehaviour::GetFreePoint(
    Random& random, const std::vector<Vec3>& taken, const std::function<bool(Vec3)>& isAllowed) const {
    constexpr Vec3 seen(1, 1, 0.65f);  // from above, what stands behind something looks nearer to it
    Vec3 best = GetRandomPointAround(random);
    float farthest = -1;
    for (int draw = 0; draw < 60; ++draw) {
        const Vec3 point = GetRandomPointAround(random);
        if (isAllowed && !isAllowed(point))
            continue;
        float nearest = std::numeric_limits<float>::max();
        for (Vec3 other : taken)
            nearest = std::min(nearest, glm::length((point - other) * seen));
        if (nearest > farthest) {
            farthest = nearest;
            best = point;
        }
    }
    return best;
}

}
