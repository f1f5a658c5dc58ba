#pragma once
#include "engine/anim/Tween.h"
#include "engine/render/Camera.h"
#include "farm/world/terrain/GridObjects.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick::Farm {
namespace Settings {
class FarmAnimalSettings;
class FarmBuildingSettings;
struct LookCameraData;
}
namespace Terrain {
class TerrainInputHandler;
}

namespace Camera {

struct CameraMovePath;

struct CameraBounds {  // on the ground, for what the camera looks at
    float minX = -5, maxX = 5, minZ = -5, maxZ = 5;
    REFLECT(minX, maxX, minZ, maxZ)
};

struct CameraZoomParameters {  // distances from what it looks at
    float minZoomFactor = 5, maxZoomFactor = 15, defaultZoom = 50;
    float mouseZoomSensitivity = 1;  // a step of the wheel
    REFLECT(minZoomFactor, maxZoomFactor, defaultZoom, mouseZoomSensitivity)
};

enum class CameraMode : std::int32_t { Default, Cinematic, Photo };  // Cinematic: a path alone moves it
ENUM(CameraMode, Default, Cinematic, Photo)

// The farm's camera, on the object of the engine's own. It looks at a point of the ground from a distance; drags,
// throws, pinches and flights move these. What others do with it is virtual, for doubles in tests.
class CameraController : public BaseBehaviour {
public:
    using Mode = CameraMode;
    struct CurrentZoomParam {  // what the last close-up aimed at
        Engine::Vec3 position{0}, angle{0};
        float zoom = 0;
    };
    struct PathPoint {
        Engine::Vec3 position{0}, euler{0};  // position: from the flight's pivot
        REFLECT(position, euler)
    };
    struct Path {
        std::string name;
        std::vector<PathPoint> points;
        REFLECT(name, points)
    };

    // ---- set by the scene ----
    bool delayedInitialization = false;  // its owner calls Init
    CameraBounds lookAtBounds;
    float planeYPosition = 0;                                                   // the ground's height
    float maxInertiaSpeed = 15, inertiaSpeedModifier = 1, inertiaFadeTime = 1;  // of a throw: units a second, seconds
    CameraZoomParameters zoomParameters;
    float minPhotoZoom = 0, maxPhotoZoom = 0;
    float dragRubberOffset = 15, zoomRubberOffset = 1;  // how far fingers pull beyond the limits
    float dragSensitivity = 0.01f;  // units for each point of a drag; 0: the ground stays under the finger
    float cameraDriftSpeed = 10;    // units a second, while something is held at the screen's edge
    Engine::Vec3 pointCameraLooksAt{0};
    float zoomFactor = 100;
    Engine::Vec3 defaultRotation{40, 215, 0};
    Mode mode = Mode::Default;
    bool collisionTestingEnabled = false;  // looks at what stands on the ground: colliders on these layers
    std::uint32_t collisionTestingMask = 0;
    float collisionTestingOffset = 1000;
    std::vector<Path> cinematicPaths;

    // ---- where it looks ----
    virtual float ZoomFactor() const { return zoomFactor; }
    virtual bool IsLocking() const {
        return isLocking;
    }  // a close-up begins, lasts or ends: taps on the ground don't count
    virtual bool Locked() const { return locked; }  // it has arrived there
    bool IsFlying() const { return flight.IsActive(); }
    // As much is seen to both sides as on a phone of 9:16 from so many times its distance: 1 or more.
    float FartherWhenNarrow() const;
    virtual Engine::Vec3 PointCameraLooksAt() const { return pointCameraLooksAt; }
    virtual void SetPointCameraLooksAt(Engine::Vec3 point);
    virtual CurrentZoomParam GetCurrentZoomParams() const { return currentZoomParam; }
    virtual Engine::Vec3 ScreenToPlane(Engine::Vec2 screen) const;  // where it meets the ground; 0 above the horizon
    virtual bool IsInCamera(Engine::Vec3 worldPos) const;           // in the middle of the screen
    bool IsMovingAlongPath() const { return bool(cameraMovePath); }
    Engine::Vec3 ProjectScreenVectorToPlane(Engine::Vec2 direction) const;  // of length 1

    void Init();
    void EnableInput();  // throws when the scene has no TerrainInputHandler
    void DisableInput();
    void UpdateCameraPosition();
    void ClampCameraPosition();
    Engine::Vec3 ClampCameraPosition(Engine::Vec3 point) const;
    Engine::Vec3 ClampPositionAlongMovePath(Engine::Vec3 point) const;

    // ---- to another place ----
    // afterReward: waits until the camera is there, when the scene has only begun.
    virtual void CenterCamera(Engine::Vec3 center, Callback<> onComplete, bool afterReward, float duration);
    virtual void CenterCameraFast(Engine::Vec3 center, Callback<> onComplete, float maxDuration = 1);
    void SetCenteringEnabled();
    Engine::Tween Move(Engine::Vec3 center, float duration, Callback<> onComplete);
    Engine::Tween MoveRotate(Engine::Vec3 center, Engine::Vec3 rotation, float duration, Callback<> onComplete);
    Engine::Tween MoveRotateZoom(
        Engine::Vec3 center, Engine::Vec3 rotation, float zoom, float duration, Callback<> onComplete);

    // ---- close-ups; each answers how long others take to fade: 1 second ----
    virtual float LockCamera(
        Terrain::GridAnimal& animal, Callback<> onComplete, Engine::Vec3 offsetPos = {}, Engine::Vec3 offsetAngle = {});
    virtual float LockCamera(Terrain::GridBuilding& building, Callback<> onComplete);
    virtual float LockCamera(Engine::Vec3 position, Engine::Vec3 rotation, float zoom, float duration,
        Callback<> onComplete, float lift = 0, bool saveZoom = true);
    virtual float UnlockCamera(Callback<> onComplete, Callback<> onUnlocking = {});
    virtual void UnlockCameraWithoutMoving() { isLocking = false; }

    // ---- zoom ----
    virtual void ZoomCamera(float newZoomFactor, float duration);
    virtual void UnzoomCamera(float duration);  // back to before
    virtual void ZoomOut();                     // a step nearer
    virtual void ZoomIn();                      // a step away
    virtual void SetPhotoModeActive(bool active);

    virtual void ForceStopMovement();  // ends throw and drift

    // ---- along a path of the scene; it stays at the end until ResetMode or a close-up ----
    virtual void AnimateByPathInterpolated(const std::string& path, float duration, float delay, Engine::Vec3 pivot,
        bool lockAfter, Callback<> onComplete, Engine::Ease ease = Engine::Ease::Linear);
    // Looks at one point all the way.
    virtual void AnimateByPathOrbit(const std::string& path, float duration, float delay, Engine::Vec3 pointLookAt,
        bool lockAfter, Callback<> onComplete);
    virtual void ResetMode();

    COMPONENT(CameraController, BaseBehaviour)
    REFLECT(delayedInitialization, lookAtBounds, planeYPosition, maxInertiaSpeed, inertiaSpeedModifier, inertiaFadeTime,
        zoomParameters, minPhotoZoom, maxPhotoZoom, dragRubberOffset, zoomRubberOffset, dragSensitivity,
        cameraDriftSpeed, pointCameraLooksAt, zoomFactor, defaultRotation, mode, collisionTestingEnabled,
        collisionTestingMask, collisionTestingOffset, cinematicPaths)
protected:
    void OnAwake() override;
    void OnUpdate() override;
    void OnDestroy() override { DisableInput(); }

private:
    // Gestures.
    void OnCameraDragStart(Engine::Vec2 screen);
    void OnCameraDrag(Engine::Vec2 screen);
    void OnCameraDragFinish(Engine::Vec2 screen);
    void OnZoomStart();
    void OnZoom(float zoomValue);
    void OnZoomFinish();
    void SetCameraDrift(Engine::Vec2 drift);
    bool SpringBack();  // false: it is inside
    void PlaceInDefaultMode();
    void TestGround();
    Engine::Vec2 InPoints(Engine::Vec2 pixels) const;
    Engine::Tween ZoomTween(float to, float duration);
    Engine::Tween Fly(Engine::Tween motion, float duration, std::function<void()> onComplete);
    void LockAt(
        const Settings::LookCameraData& look, Engine::Vec3 target, Engine::Vec3 offsetAngle, Callback<> onComplete);
    void BeginLock();
    Callback<> Arrival(Callback<> onComplete);
    void StepZoom(float by);
    const Path* BeginPath(const std::string& name, bool lockAfter, const Callback<>& onComplete);

    Engine::Self<Engine::Camera> camera{this};
    Reference<Terrain::TerrainInputHandler> terrainInputHandler{this};
    Dependency<Settings::FarmAnimalSettings> animalSettings{this};
    Reference<Settings::FarmBuildingSettings> buildingSettings{this};
    Reference<CameraMovePath> cameraMovePath{this};

    bool isLocking = false, locked = false;
    CurrentZoomParam currentZoomParam;
    float oldZoomFactor = 0, startZoomValue = 0, zoomTarget = 0;
    float currentMinZoom = 0, currentMaxZoom = 0, currentZoomRubberOffset = 0;

    Engine::Vec3 maxMoveInertia{0};  // of a throw or drift, units a second
    float moveInertiaFactor = 0;     // how much of it is left
    Engine::Tween moveInertiaTweener, zoomInertiaTweener, centeringTweener, flight;
    int locks = 0;  // so many have begun or ended: an older one's end changes nothing

    bool isDragging = false;
    Engine::Vec2 dragStart{0};
    Engine::Vec3 dragStartCameraPos{0};
    double dragStartTime = 0;

    bool centeringMovingEnable = false;
    std::function<void()> waitingCenterCameraAction;
};

}
}
