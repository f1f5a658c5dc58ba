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
    currentMinZoom = zoomParameters.minZoomFactor;
    currentMaxZoom = zoomParameters.maxZoomFactor;
    currentZoomRubberOffset = zoomRubberOffset;
}

void CameraController::Init() {
    EnableInput();
    if (cameraMovePath)
        cameraMovePath->Init();
    oldZoomFactor = zoomFactor;
    UpdateCameraPosition();
}

void CameraController::OnUpdate() {
    if (isLocking || mode == Mode::Cinematic)
        return;
    if (mode == Mode::Default && moveInertiaFactor > 0) {
        pointCameraLooksAt += maxMoveInertia * moveInertiaFactor * world().scheduler.DeltaTime();
        ClampCameraPosition();
    }
    UpdateCameraPosition();
}

// ---- placement ----
void CameraController::UpdateCameraPosition() {
    if (mode == Mode::Cinematic)
        return;
    if (collisionTestingEnabled)
        TestGround();
    object().SetWorldPosition(pointCameraLooksAt - object().WorldRotation() * Vec3(0, 0, 1) * zoomFactor);
}

void CameraController::PlaceInDefaultMode() {
    if (mode == Mode::Default)
        UpdateCameraPosition();
}

void CameraController::SetPointCameraLooksAt(Vec3 point) {
    pointCameraLooksAt = point;
    PlaceInDefaultMode();
}

void CameraController::TestGround() {
    const Vec3 here = object().WorldPosition();
    const Ray down{{pointCameraLooksAt.x, here.y * collisionTestingOffset, pointCameraLooksAt.z}, {0, -1, 0}};
    const auto ground = RaycastAll(world(), down, collisionTestingMask);
    if (ground.empty())
        return;
    const Vec3 below = ground.front().point;
    const auto inTheWay = RaycastAll(world(), {here, below - here}, collisionTestingMask);
    pointCameraLooksAt = inTheWay.empty() ? below : inTheWay.front().point;
}

Vec3 CameraController::ClampCameraPosition(Vec3 point) const {
    return {std::clamp(point.x, lookAtBounds.minX, lookAtBounds.maxX), point.y,
        std::clamp(point.z, lookAtBounds.minZ, lookAtBounds.maxZ)};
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
    const Vec3 way = ScreenToPlane(center + direction) - ScreenToPlane(center);
    const float length = glm::length(way);
    return length > 0 ? way / length : Vec3(0);
}

bool CameraController::IsInCamera(Vec3 worldPos) const {
    const Vec2 at = Vec2(camera->WorldToScreen(worldPos)) / CameraUtils::GetGameSize(world());
    return Rect{0.2f, 0.2f, 0.6f, 0.6f}.Contains(at);
}

}
