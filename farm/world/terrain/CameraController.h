#pragma once
#include "engine/anim/Easing.h"
#include "farm/world/terrain/GridObjects.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Farm::Camera {

// The farm's camera. It looks at a point of the ground from a distance; drags, throws, pinches and flights move these.
class CameraController : public BaseBehaviour {
public:
    struct CurrentZoomParam {  // what the last lock aimed at
        Engine::Vec3 position{0}, angle{0};
        float zoom = 0;
    };

    virtual float ZoomFactor() const = 0;
    virtual bool IsLocking() const = 0;  // a close-up begins, lasts or ends: taps on the ground don't count
    virtual bool Locked() const = 0;     // it has arrived there
    virtual Engine::Vec3 PointCameraLooksAt() const = 0;
    virtual void SetPointCameraLooksAt(Engine::Vec3 point) = 0;
    virtual CurrentZoomParam GetCurrentZoomParams() const = 0;

    virtual Engine::Vec3 ScreenToPlane(Engine::Vec2 screen) const = 0;  // where it meets the ground
    virtual bool IsInCamera(Engine::Vec3 worldPos) const = 0;           // in the middle of the screen

    virtual void CenterCamera(Engine::Vec3 center, Callback<> onComplete, bool afterReward, float duration) = 0;
    virtual void CenterCameraFast(Engine::Vec3 center, Callback<> onComplete, float maxDuration = 1) = 0;

    // Close-ups. Each answers how long others take to fade: 1 second.
    virtual float LockCamera(Terrain::GridAnimal& animal, Callback<> onComplete, Engine::Vec3 offsetPos = {},
        Engine::Vec3 offsetAngle = {}) = 0;
    virtual float LockCamera(Terrain::GridBuilding& building, Callback<> onComplete) = 0;
    virtual float LockCamera(Engine::Vec3 position, Engine::Vec3 rotation, float zoom, float duration,
        Callback<> onComplete, float lift = 0, bool saveZoom = true) = 0;
    virtual float UnlockCamera(Callback<> onComplete, Callback<> onUnlocking = {}) = 0;
    virtual void UnlockCameraWithoutMoving() = 0;

    virtual void ZoomCamera(float zoomFactor, float duration) = 0;
    virtual void UnzoomCamera(float duration) = 0;
    virtual void SetPhotoModeActive(bool active) = 0;
    virtual void ForceStopMovement() = 0;

    // Along a path of the scene; the camera stays there until ResetMode or a lock. A missing path ends at once.
    virtual void AnimateByPathInterpolated(const std::string& path, float duration, float delay, Engine::Vec3 pivot,
        bool lockAfter, Callback<> onComplete, Engine::Ease ease = Engine::Ease::Linear) = 0;
    virtual void ResetMode() = 0;

    COMPONENT(CameraController, BaseBehaviour)
};

}
