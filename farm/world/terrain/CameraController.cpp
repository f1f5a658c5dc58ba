/*
 * Places the farm's camera from a looked-at point, a distance and the object's rotation, and
 * converts between screen and ground. Gestures and flights change the point or the distance, and
 * UpdateCameraPosition turns these into a position. OnUpdate does so each frame, except during a
 * close-up, when the flight's tween makes the call, and on a cinematic path, which moves the
 * object itself.
 */
#include "farm/world/terrain/CameraController.h"
#include "engine/console/Console.h"
#include "engine/input/Collider.h"
#include "farm/world/terrain/CameraMovePath.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Farm::Camera {

void CameraController::OnAwake() {
    if (!delayedInitialization)
        Init();
    Engine::Console::Of(*this).Add(this, "Animate_Camera", "Flies along a path of the scene: name, seconds, delay",
        [this](std::string path, float duration, float delay) {
            AnimateByPathInterpolated(path, duration, delay, Vec3(0), true, {this, [this] { ResetMode(); }});
        });
    SetCenteringEnabled();
    // Working copies, because photo mode swaps the limits while the scene's own values stay as
    // they are.
    currentMinZoom = zoomParameters.minZoomFactor;
    currentMaxZoom = zoomParameters.maxZoomFactor;
    currentZoomRubberOffset = zoomRubberOffset;
}

void CameraController::Init() {
    EnableInput();
    if (cameraMovePath)
        cameraMovePath->Init();
    // Gives UnzoomCamera a value to return to before any zoom has been made.
    oldZoomFactor = zoomFactor;
    UpdateCameraPosition();
}

void CameraController::OnUpdate() {
    if (isLocking || mode == Mode::Cinematic)
        return;
    if (mode == Mode::Default && moveInertiaFactor > 0) {
        // With an inertia of 15 units a second, half of it left and a frame of 0.02 seconds, the
        // point moves 0.15 units. It is clamped at once, so a throw ends at the bounds.
        pointCameraLooksAt += maxMoveInertia * moveInertiaFactor * world().scheduler.DeltaTime();
        ClampCameraPosition();
    }
    UpdateCameraPosition();
}

// ---- placement ----
void CameraController::UpdateCameraPosition() {
    if (mode == Mode::Cinematic)
        return;
    // Must come before the placement, since it may move the point that the position is derived
    // from.
    if (collisionTestingEnabled)
        TestGround();
    object().SetWorldPosition(pointCameraLooksAt - object().WorldRotation() * Vec3(0, 0, 1) * zoomFactor);
}

void CameraController::PlaceInDefaultMode() {
    // In photo mode the point is only stored here, and OnUpdate places the camera by it.
    if (mode == Mode::Default)
        UpdateCameraPosition();
}

void CameraController::SetPointCameraLooksAt(Vec3 point) {
    pointCameraLooksAt = point;
    PlaceInDefaultMode();
}

void CameraController::TestGround() {
    const Vec3 here = object().WorldPosition();
    // Starts far above the point: a camera at height 10 with an offset of 1000 casts from 10000
    // straight down.
    const Ray down{{pointCameraLooksAt.x, here.y * collisionTestingOffset, pointCameraLooksAt.z}, {0, -1, 0}};
    const auto ground = RaycastAll(world(), down, collisionTestingMask);
    if (ground.empty())
        return;
    const Vec3 below = ground.front().point;
    // A second ray, from the camera to that ground, finds what hides it; the camera then looks at
    // the obstacle instead.
    const auto inTheWay = RaycastAll(world(), {here, below - here}, collisionTestingMask);
    pointCameraLooksAt = inTheWay.empty() ? below : inTheWay.front().point;
}

// The bounds lie askew on the screen. What is beyond them comes back straight up or down there, so that the farm goes
// to the side with the finger only; at the outermost corners it stops.
Vec3 CameraController::ClampCameraPosition(Vec3 point) const {
    auto clamp = [this](Vec3 p) {
        return Vec3(std::clamp(p.x, lookAtBounds.minX, lookAtBounds.maxX), p.y,
            std::clamp(p.z, lookAtBounds.minZ, lookAtBounds.maxZ));
    };
    const Vec3 right = object().WorldRotation() * Vec3(1, 0, 0), ahead(-right.z, 0, right.x);
    const Vec3 beyond = point - clamp(point);
    // How far to go along the screen's vertical to undo the excess on one axis. A direction almost
    // parallel to the bound would need a huge way, so it counts as 0 and the last clamp does the
    // work.
    auto back = [](float way, float direction) { return std::abs(direction) > 0.01f ? way / direction : 0; };
    const float x = back(beyond.x, ahead.x), z = back(beyond.z, ahead.z);
    // With ahead (0.6, 0, 0.8) and x too large by 0.6, the way is 1: x returns to the bound and z
    // drops by 0.8. Opposite signs mean that no single way mends both axes, as at an outermost
    // corner, so the point is just clamped.
    return clamp(x * z < 0 ? point : point - ahead * (std::abs(x) > std::abs(z) ? x : z));
}

void CameraController::ClampCameraPosition() {
    pointCameraLooksAt = ClampPositionAlongMovePath(ClampCameraPosition(pointCameraLooksAt));
    PlaceInDefaultMode();
}

Vec3 CameraController::ClampPositionAlongMovePath(Vec3 point) const {
    return cameraMovePath && cameraMovePath->InsideVolume(point) ? cameraMovePath->ClampPoint(point) : point;
}

// ---- between screen and ground ----
Vec3 CameraController::ScreenToPlane(Vec2 screen) const {
    Vec3 point{0};
    return camera->ScreenToRay(screen).MeetsPlaneY(planeYPosition, point) ? point : Vec3(0);
}

Vec3 CameraController::ProjectScreenVectorToPlane(Vec2 direction) const {
    const Vec2 center = CameraUtils::GetGameSize(world()) / 2.0f;
    // Two points on the ground are subtracted, so the result depends on the camera's rotation and
    // is measured from the screen's center.
    const Vec3 way = ScreenToPlane(center + direction) - ScreenToPlane(center);
    const float length = glm::length(way);
    return length > 0 ? way / length : Vec3(0);
}

bool CameraController::IsInCamera(Vec3 worldPos) const {
    // As a share of the screen, so that the margin is a fifth on each side at any resolution: 200
    // to 800 on a width of 1000.
    const Vec2 at = Vec2(camera->WorldToScreen(worldPos)) / CameraUtils::GetGameSize(world());
    return Rect{0.2f, 0.2f, 0.6f, 0.6f}.Contains(at);
}

}
