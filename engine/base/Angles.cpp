#include "engine/base/Math.h"
#include <cmath>

namespace Engine {

Quat RotationOf(Vec3 degrees) {
    Vec3 half = degrees * 0.00872664626f;
    Vec3 c = glm::cos(half), s = glm::sin(half);
    return Quat(c.y, 0, s.y, 0) * Quat(c.x, s.x, 0, 0) * Quat(c.z, 0, 0, s.z);
}

Vec3 AnglesOf(Quat rotation) {
    auto m = glm::mat3_cast(rotation);  // m[column][row]
    float flat = std::hypot(m[2][0], m[2][2]), pitch = std::atan2(-m[2][1], flat);
    if (flat < 1e-4f)  // straight up or down: yaw and roll are one turn
        return glm::degrees(Vec3(pitch, std::atan2(-m[0][2], m[0][0]), 0));
    return glm::degrees(Vec3(pitch, std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1])));
}

}
