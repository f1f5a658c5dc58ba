#include "farm/world/terrain/CameraMovePath.h"
#include "engine/scene/SceneObject.h"

namespace Bramblewick::Farm::Camera {

void CameraMovePathComponent::Init() {
    const Vec3 here = object().WorldPosition();
    volume.center = here;
    for (auto& p : points)
        p.point += here;
}

bool CameraMovePathComponent::InsideVolume(Vec3 point) const {
    return glm::all(glm::lessThanEqual(glm::abs(point - volume.center), volume.size / 2.0f));
}

Vec3 CameraMovePathComponent::ClampPoint(Vec3 point) const {
    if (points.size() < 2)
        return point;
    int first = 0, second = -1;  // the two nearest
    auto distance = [&](int i) { return glm::distance(points[std::size_t(i)].point, point); };
    for (int i = 1; i < int(points.size()); ++i)
        if (distance(i) < distance(first))
            second = std::exchange(first, i);
        else if (second < 0 || distance(i) < distance(second))
            second = i;
    auto& nearest = points[std::size_t(first)];
    if (distance(first) <= nearest.radius)
        return point;

    const int last = int(points.size()) - 1, step = second > first ? 1 : -1;
    int next = std::clamp(first + step, 0, last);
    if (next == first)
        next = std::clamp(first - step, 0, last);
    auto& other = points[std::size_t(next)];
    const Vec3 segment = other.point - nearest.point, from = point - nearest.point;
    const float length = glm::length(segment);
    if (length <= 0)
        return point;
    const Vec3 along = segment * (glm::dot(from, segment) / (length * length));
    const float allowed = glm::mix(nearest.radius, other.radius, std::min(glm::length(along) / length, 1.0f));
    return glm::distance(from, along) > allowed ? nearest.point + along : point;
}

}
