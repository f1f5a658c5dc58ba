#include "engine/scene/SceneManager.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/core/Log.h"

namespace Bramblewick::Farm::Camera {

// On a smooth curve through all points; each way between two of them takes the same time.
template <class Get> static Vec3 OnCurve(const std::vector<CameraController::PathPoint>& points, float t, Get&& get) {
    const int last = int(points.size()) - 1;
    const float at = std::clamp(t, 0.0f, 1.0f) * float(last);
    const int from = std::min(int(at), std::max(last - 1, 0));
    const float s = at - float(from);
    auto point = [&](int i) -> Vec3 { return get(points[std::size_t(std::clamp(i, 0, last))]); };
    const Vec3 a = point(from - 1), b = point(from), c = point(from + 1), d = point(from + 2);
    return 0.5f *
        (2.0f * b + (c - a) * s + (2.0f * a - 5.0f * b + 4.0f * c - d) * s * s + (3.0f * (b - c) + d - a) * s * s * s);
}

const CameraController::Path* CameraController::BeginPath(
    const std::string& name, bool lockAfter, const Callback<>& onComplete) {
    mode = Mode::Cinematic;
    if (lockAfter) {
        isLocking = true;
        oldZoomFactor = zoomFactor;
    }
    auto path = std::ranges::find(cinematicPaths, name, &Path::name);
    if (path != cinematicPaths.end() && !path->points.empty())
        return &*path;
    Log::Warning("There is no camera path {0} in this scene", name);
    onComplete();  // who waits for the flight must go on
    return nullptr;
}

void CameraController::AnimateByPathInterpolated(const std::string& name, float duration, float delay, Vec3 pivot,
    bool lockAfter, Callback<> onComplete, Ease ease) {
    const auto* path = BeginPath(name, lockAfter, onComplete);
    if (!path)
        return;
    auto place = [this, pivot, points = path->points](float t) {
        object().SetWorldPosition(pivot + OnCurve(points, t, [](auto& p) { return p.position; }));
        const Vec3 angles = OnCurve(points, t, [](auto& p) { return p.euler; });
        object().SetLocalAngles({angles.x, angles.y, 0});
    };
    place(0);
    DoAfterDelay(delay, [=, this] {
        Fly(Tween::Value(this, 0, 1, duration, place).Eased(ease), duration, [onComplete] { onComplete(); });
    });
}

void CameraController::AnimateByPathOrbit(
    const std::string& name, float duration, float delay, Vec3 pointLookAt, bool lockAfter, Callback<> onComplete) {
    const auto* path = BeginPath(name, lockAfter, onComplete);
    if (!path)
        return;
    auto lookAt = [this](Vec3 point) {
        const Vec3 way = point - object().WorldPosition();
        if (glm::length(way) > 0)
            object().SetWorldRotation(LookRotation(way));
    };
    std::vector<Vec3> way;
    for (auto& point : path->points)
        way.push_back(point.position + pointCameraLooksAt);
    object().SetWorldPosition(way.front());
    lookAt(pointCameraLooksAt);
    DoAfterDelay(delay, [=, this] {
        auto motion = Tween::Along(object(), Engine::Path(way, PathShape::Smooth), duration, true);
        Fly(motion.OnUpdate(this, [=] { lookAt(pointLookAt); }), duration, [onComplete] { onComplete(); });
    });
}

void CameraController::ResetMode() {
    isLocking = false;
    mode = Mode::Default;
    UpdateCameraPosition();
}

}
