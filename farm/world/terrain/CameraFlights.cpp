/*
 * Moves the camera by tweens on the looked-at point, the distance and the rotation. Moves and
 * close-ups pass through Fly, which keeps a single flight alive but reports the end of each. A
 * close-up first calls BeginLock, which stops whatever else changes the same values, and then
 * flies with the callback from Arrival. Arrival and UnlockCamera share the counter locks, so that
 * only the latest of them may change the lock's state. Centering requests that come too early wait
 * until SetCenteringEnabled.
 */
#include "engine/scene/SceneManager.h"
#include "farm/world/BuildingSettings.h"
#include "farm/world/terrain/CameraController.h"
#include "ui/elements/CameraUtils.h"

namespace Bramblewick::Farm::Camera {

// ---- zoom ----
Tween CameraController::ZoomTween(float to, float duration) {
    // Kept for StepZoom, which adds its next step to the target and not to the value on the way.
    zoomTarget = to;
    return Tween::To(this, zoomFactor, to, duration).OnUpdate(this, [this] { UpdateCameraPosition(); });
}

void CameraController::ZoomCamera(float newZoomFactor, float duration) {
    // Stored before the tween starts. UnzoomCamera passes the old value by copy and then comes
    // through here too, so a second call goes back again: from 10 to 6, then 10, then 6.
    oldZoomFactor = zoomFactor;
    zoomInertiaTweener.Kill();
    zoomInertiaTweener = ZoomTween(newZoomFactor, duration);
}

void CameraController::UnzoomCamera(float duration) { ZoomCamera(oldZoomFactor, duration); }

void CameraController::ZoomOut() { StepZoom(-zoomParameters.mouseZoomSensitivity); }
void CameraController::ZoomIn() { StepZoom(zoomParameters.mouseZoomSensitivity); }

void CameraController::StepZoom(float by) {
    // Two quick steps of 1 from 10 thus end at 12, even if the first has only reached 10.3.
    const float from = zoomInertiaTweener.IsActive() ? zoomTarget : zoomFactor;  // a step before may be under way
    // A zoom already beyond a limit can only step back: from 20 with a maximum of 15, a step away
    // does nothing and a step nearer lands on 15.
    if (by < 0 ? from <= currentMinZoom : from >= currentMaxZoom)
        return;
    ClampCameraPosition();
    zoomInertiaTweener.Kill();
    zoomInertiaTweener = ZoomTween(std::clamp(from + by, currentMinZoom, currentMaxZoom), 0.15f);
}

void CameraController::SetPhotoModeActive(bool active) {
    // These are the limits StepZoom obeys; the minimum must not exceed the maximum, or its clamp
    // is undefined. Switching either way sets the zoom to the default at once, without a tween.
    currentMinZoom = active ? minPhotoZoom : zoomParameters.minZoomFactor;
    currentMaxZoom = active ? maxPhotoZoom : zoomParameters.maxZoomFactor;
    currentZoomRubberOffset = active ? 0 : zoomRubberOffset;
    zoomFactor = zoomParameters.defaultZoom;
    UpdateCameraPosition();
}

// ---- to another place ----
void CameraController::CenterCamera(Vec3 center, Callback<> onComplete, bool afterReward, float duration) {
    if (!centeringMovingEnable && afterReward) {
        // There is one place for a waiting request, so a later one replaces it. The copy runs with
        // a duration of 1 second.
        waitingCenterCameraAction = [=, this] { CenterCamera(center, onComplete, true, 1); };
        return;
    }
    const Vec3 way = center - pointCameraLooksAt;
    // Less than one unit away counts as there: the end is reported at once and nothing moves.
    if (glm::dot(way, way) < 1) {
        onComplete();
        return;
    }
    ForceStopMovement();
    centeringTweener.Kill();
    centeringTweener =
        Tween::To(this, pointCameraLooksAt, center, duration).OnUpdate(this, [this] { PlaceInDefaultMode(); });
    // In its time also when a finger that was already down takes the farm elsewhere: the screen may be locked until
    // then.
    if (onComplete)
        Tween::Wait(this, duration).OnComplete(this, [onComplete] { onComplete(); });
}

void CameraController::CenterCameraFast(Vec3 center, Callback<> onComplete, float maxDuration) {
    if (!centeringMovingEnable) {
        waitingCenterCameraAction = [=, this] { CenterCameraFast(center, onComplete, maxDuration); };
        return;
    }
    const Vec3 way = center - pointCameraLooksAt;
    // The time grows with the square of the distance: 10 units take 0.1 seconds, 20 take 0.4, and
    // maxDuration is the cap.
    CenterCamera(center, std::move(onComplete), true, std::clamp(glm::dot(way, way) / 1000, 0.0f, maxDuration));
}

void CameraController::SetCenteringEnabled() {
    // Must be set before the waiting request runs, which would otherwise only queue itself again.
    // The exchange empties the place first, so the request runs once.
    centeringMovingEnable = true;
    if (auto waiting = std::exchange(waitingCenterCameraAction, {}))
        waiting();
}

// A new flight takes the camera over from the last one, whose end is still reported in its time.
Tween CameraController::Fly(Tween motion, float duration, std::function<void()> onComplete) {
    flight.Kill();
    // OnUpdate rests during a close-up, so the flight itself has to place the camera at each step.
    // In Cinematic mode this call does nothing, and a tween on the object's own position is left
    // undisturbed.
    flight = motion.OnUpdate(this, [this] { UpdateCameraPosition(); });
    Tween::Wait(this, duration).OnComplete(this, std::move(onComplete));
    return flight;
}

Tween CameraController::Move(Vec3 center, float duration, Callback<> onComplete) {
    return Fly(Tween::Sequence(this).Append(Tween::To(this, pointCameraLooksAt, center, duration)), duration,
        [onComplete] { onComplete(); });
}

Tween CameraController::MoveRotate(Vec3 center, Vec3 rotation, float duration, Callback<> onComplete) {
    return Fly(Tween::Sequence(this)
                   .Append(Tween::To(this, pointCameraLooksAt, center, duration))
                   .Join(Tween::RotateTo(object(), rotation, duration)),
        duration, [onComplete] { onComplete(); });
}

Tween CameraController::MoveRotateZoom(Vec3 center, Vec3 rotation, float zoom, float duration, Callback<> onComplete) {
    return Fly(Tween::Sequence(this)
                   .Append(Tween::To(this, pointCameraLooksAt, center, duration))
                   .Join(Tween::RotateTo(object(), rotation, duration))
                   .Join(Tween::To(this, zoomFactor, zoom, duration)),
        duration, [onComplete] { onComplete(); });
}

// ---- close-ups ----
void CameraController::BeginLock() {
    // From here OnUpdate no longer moves the camera. The tweens below write the same point and
    // distance as the coming flight and would fight with it.
    isLocking = true;
    isDragging = false;
    ForceStopMovement();
    centeringTweener.Kill();
    zoomInertiaTweener.Kill();
}

Callback<> CameraController::Arrival(Callback<> onComplete) {
    // The number is taken when the flight begins, not when it ends. If close-up 2 starts before 1
    // has arrived, 1 finds locks at 2 and leaves locked alone, but its caller is still told.
    return {this, [this, lock = ++locks, onComplete] {
                if (lock == locks)
                    locked = true;
                onComplete();
            }};
}

float CameraController::FartherWhenNarrow() const {
    const Vec2 screen = CameraUtils::GetGameSize(world());
    // 1080 by 1920 gives 1; 1080 by 2400 gives 0.5625 * 2.222 = 1.25, so the camera stands a
    // quarter farther away. Wider screens stay at 1.
    return std::max(1.0f, 9 / 16.0f * screen.y / screen.x);
}

void CameraController::LockAt(
    const Settings::LookCameraData& look, Vec3 target, Vec3 offsetAngle, Callback<> onComplete) {
    oldZoomFactor = zoomFactor;
    // Has to precede the flight: in Cinematic mode UpdateCameraPosition returns early and the new
    // point and zoom would not show.
    mode = Mode::Default;
    BeginLock();
    // Written for a phone's screen: on a wider one the panel below covers less of the height.
    const Vec2 screen = CameraUtils::GetGameSize(world());
    const float aspect = screen.x / screen.y;
    // On a screen of 3:4 the aspect is 0.75 and about three quarters of the lift remain.
    const float lift = 0.56304985f / aspect * look.Lift, zoom = look.Zoom * FartherWhenNarrow();
    const Quat turn = object().WorldRotation();
    // The lift goes along the world's height, the shifts along the camera's right and up as it
    // stands when the close-up begins.
    target += Vec3(0, lift, 0) + turn * Vec3(look.ShiftX, look.ShiftY, 0);
    // The tilt comes from the settings, the heading from the default rotation. Stored before the
    // flight, so GetCurrentZoomParams tells the goal while the camera is still on its way.
    currentZoomParam = {target, Vec3(look.Rotation, defaultRotation.y, 0) + offsetAngle, zoom};
    MoveRotateZoom(target, currentZoomParam.angle, zoom, 1, Arrival(std::move(onComplete)));
}

float CameraController::LockCamera(
    Terrain::GridAnimal& animal, Callback<> onComplete, Vec3 offsetPos, Vec3 offsetAngle) {
    LockAt(animalSettings->GetLookCamera(animal.Info().Type, animal.Info().Level), animal.Position() + offsetPos,
        offsetAngle, std::move(onComplete));
    return 1;
}

float CameraController::LockCamera(Terrain::GridBuilding& building, Callback<> onComplete) {
    LockAt(buildingSettings->GetBuildingData(building.Info().Type).LookCamera, building.Position(), Vec3(0),
        std::move(onComplete));
    return 1;
}

float CameraController::LockCamera(
    Vec3 position, Vec3 rotation, float zoom, float duration, Callback<> onComplete, float lift, bool saveZoom) {
    BeginLock();
    if (mode == Mode::Default) {
        // Without saving, UnzoomCamera still returns to the zoom from before, for instance when
        // one close-up follows another.
        if (saveZoom)
            oldZoomFactor = zoomFactor;
        MoveRotateZoom(position + Vec3(0, lift, 0), rotation, zoom, duration, Arrival(std::move(onComplete)));
        return 1;
    }
    // From where a path has left it, straight to where it stands when it looks there.
    pointCameraLooksAt = position;
    // The same formula as in UpdateCameraPosition, with the final rotation and zoom, so the camera
    // does not jump when default placement takes over on arrival.
    const Vec3 place = position - RotationOf(rotation) * Vec3(0, 0, 1) * zoom;
    Fly(Tween::Sequence(this)
            .Append(Tween::LocalMove(object(), place, duration))
            .Join(Tween::RotateTo(object(), rotation, duration)),
        duration, [this, zoom, arrived = Arrival(std::move(onComplete))] {
            // Both are set before the caller hears of the arrival, so whatever it does next starts
            // from the zoom that matches the camera's place.
            mode = Mode::Default;
            zoomFactor = zoom;
            arrived();
        });
    return 1;
}

float CameraController::UnlockCamera(Callback<> onComplete, Callback<> onUnlocking) {
    // Raising locks also outdates an Arrival still pending, which then can't set locked during the
    // way back. isLocking stays as it is until the flight's time is over.
    MoveRotateZoom(pointCameraLooksAt, defaultRotation, zoomParameters.defaultZoom, 1,
        {this, [this, lock = ++locks, onComplete, onUnlocking] {
             // Called while the lock still holds: if it begins another close-up, locks has moved
             // on and the flags are kept. onUnlocking comes after the flags have been cleared.
             onComplete();
             if (lock == locks)  // else the next close-up has begun
                 isLocking = locked = false;
             onUnlocking();
         }});
    return 1;
}

}
