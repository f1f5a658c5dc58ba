#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/TerrainInputHandler.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Farm::Camera {

namespace {
constexpr float longestFlick = 0.5f, shortestFlick = 20;  // seconds, points

float Excess(float value, float min, float max) { return value - std::clamp(value, min, max); }
}

void CameraController::EnableInput() {
    auto* input = terrainInputHandler.get();
    if (!input)
        throw std::logic_error("Terrain input handler not found!");
    DisableInput();
    input->PointerDown.Add(this, [this](auto&) { ForceStopMovement(); });
    input->OnCameraDragStarted.Add(this, [this](Vec2 at) { OnCameraDragStart(at); });
    input->OnCameraDrag.Add(this, [this](Vec2 at) { OnCameraDrag(at); });
    input->OnCameraDragFinished.Add(this, [this](Vec2 at) { OnCameraDragFinish(at); });
    input->OnZoomStarted.Add(this, [this] { OnZoomStart(); });
    input->OnZoom.Add(this, [this](float value) { OnZoom(value); });
    input->OnZoomFinished.Add(this, [this] { OnZoomFinish(); });
    input->SetCameraDrift.Add(this, [this](Vec2 drift) { SetCameraDrift(drift); });
}

void CameraController::DisableInput() {
    if (auto* input = terrainInputHandler.get()) {
        input->PointerDown.Remove(this);
        for (auto* event :
            {&input->OnCameraDragStarted, &input->OnCameraDrag, &input->OnCameraDragFinished, &input->SetCameraDrift})
            event->Remove(this);
        input->OnZoomStarted.Remove(this);
        input->OnZoom.Remove(this);
        input->OnZoomFinished.Remove(this);
    }
}

Vec2 CameraController::InPoints(Vec2 pixels) const {
    return {CameraUtils::PXToDP(world(), pixels.x), CameraUtils::PXToDP(world(), pixels.y)};
}

// ---- one finger ----
void CameraController::OnCameraDragStart(Vec2 screen) {
    if (isLocking || mode == Mode::Cinematic)
        return;
    ForceStopMovement();  // another finger may have thrown it after this one's press
    centeringTweener.Kill();
    dragStart = screen;
    dragStartCameraPos = pointCameraLooksAt;
    isDragging = true;
    dragStartTime = world().scheduler.RealNow();
}

void CameraController::OnCameraDrag(Vec2 screen) {
    if (!isDragging || isLocking || mode == Mode::Cinematic)
        return;
    centeringTweener.Kill();
    Vec3 way;
    if (dragSensitivity > 0) {
        const Vec2 points = InPoints(dragStart - screen) * dragSensitivity;
        const float length = glm::length(points);
        way = length > 0 ? ProjectScreenVectorToPlane(points / length) * length : Vec3(0);
    } else
        way = ScreenToPlane(dragStart) - ScreenToPlane(screen);

    if (way == Vec3(0))
        return;  // it may have begun beyond the limits: a flight to a house at the edge ends there
    const Vec3 wanted = dragStartCameraPos + way, inside = ClampCameraPosition(wanted);
    const float beyond = glm::distance(inside, wanted);
    SetPointCameraLooksAt(beyond > dragRubberOffset ? glm::mix(inside, wanted, dragRubberOffset / beyond) : wanted);
}

void CameraController::OnCameraDragFinish(Vec2 screen) {
    if (!isDragging || mode == Mode::Cinematic)
        return;
    centeringTweener.Kill();
    const Vec3 before = pointCameraLooksAt;
    OnCameraDrag(screen);
    isDragging = false;
    if (SpringBack())
        return;
    const float duration = float(world().scheduler.RealFrameEnd() - dragStartTime);
    const Vec2 way = InPoints(dragStart - screen);
    if (duration >= longestFlick || duration <= 0 || glm::length(way) <= shortestFlick)
        return;
    const float speed = glm::distance(dragStartCameraPos, pointCameraLooksAt) / duration * inertiaSpeedModifier;
    SetPointCameraLooksAt(before);  // the throw moves it in this frame, too
    maxMoveInertia = ProjectScreenVectorToPlane(glm::normalize(way)) * std::min(speed, maxInertiaSpeed);
    moveInertiaFactor = 1;
    moveInertiaTweener.Kill();
    moveInertiaTweener = Tween::To(this, moveInertiaFactor, 0, inertiaFadeTime);
}

bool CameraController::SpringBack() {
    const Vec3 inside = ClampPositionAlongMovePath(ClampCameraPosition(pointCameraLooksAt));
    if (glm::distance(inside, pointCameraLooksAt) <= 0.1f)
        return false;
    centeringTweener.Kill();
    centeringTweener =
        Tween::To(this, pointCameraLooksAt, inside, 0.5f).OnUpdate(this, [this] { PlaceInDefaultMode(); });
    return true;
}

void CameraController::ForceStopMovement() {
    moveInertiaFactor = 0;
    moveInertiaTweener.Kill();
}

void CameraController::SetCameraDrift(Vec2 drift) {
    maxMoveInertia = drift == Vec2(0) ? Vec3(0) : ProjectScreenVectorToPlane(drift) * cameraDriftSpeed;
    moveInertiaTweener.Kill();
    moveInertiaFactor = 1;
}

// ---- two fingers ----
void CameraController::OnZoomStart() {
    centeringTweener.Kill();
    zoomInertiaTweener.Kill();
    startZoomValue = zoomFactor;
}

void CameraController::OnZoom(float zoomValue) {
    if (zoomValue <= 0)
        return;
    const float wanted = startZoomValue / zoomValue;
    const float beyond =
        std::clamp(Excess(wanted, currentMinZoom, currentMaxZoom), -currentZoomRubberOffset, currentZoomRubberOffset);
    zoomFactor = std::clamp(wanted, currentMinZoom, currentMaxZoom) + (std::abs(beyond) > 0.05f ? beyond : 0);
    UpdateCameraPosition();
}

void CameraController::OnZoomFinish() {
    centeringTweener.Kill();
    zoomInertiaTweener.Kill();
    if (const float beyond = Excess(zoomFactor, currentMinZoom, currentMaxZoom); std::abs(beyond) > 0.05f)
        zoomInertiaTweener = ZoomTween(zoomFactor - beyond, 0.25f);
    // The second finger may have come while the first held the farm beyond its edge.
    if (!isLocking && mode == Mode::Default)
        SpringBack();
}

}
