#pragma once
#include "engine/anim/Tween.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick {
class EventInterceptionOverlay;
namespace SceneLoading {
class SceneLoader;
}
namespace Farm::Camera {
class CameraController;
}
}

namespace Bramblewick::Events {

class AdventureCanvas;
class PuppyAgentBehaviour;
class WaypointSystem;

// The player's first look at the map: an airship leads the camera along the whole way, then the puppies come running.
// Until its end the interface is hidden and takes no touches.
class AdventureStartClip : public BaseBehaviour {
public:
    std::string airshipTemplate;
    Engine::Vec3 airshipStart{0}, airshipFinish{0};
    float FlightTime = 6;
    float AirshipShakeAmplitude = 5;      // degrees
    Engine::Vec3 CameraShift{2, 14, 14};  // from the airship
    Engine::Vec3 CameraRotation{10, 180, 0};
    float DescentTime = 3;
    float PuppiesAppearTime = 1.5f;  // after the descent has begun
    float PuppySingleJumpTime = 0.45f;
    Engine::Vec3 PuppiesAppearPositionOffset{0, 0, 60};  // from their places
    float restoreTime = 3;                               // until camera and interface are as always

    // To its end. Without puppies it is over after a moment; while it runs a second one is over at once.
    Engine::Routine Show();
    bool IsActive() const { return isActive; }

    COMPONENT(AdventureStartClip, BaseBehaviour)
    REFLECT(airshipTemplate, airshipStart, airshipFinish, FlightTime, AirshipShakeAmplitude, CameraShift,
        CameraRotation, DescentTime, PuppiesAppearTime, PuppySingleJumpTime, PuppiesAppearPositionOffset, restoreTime)
private:
    Engine::Routine Fly();
    Engine::Routine RunIn(PuppyAgentBehaviour* puppy, float duration);

    bool isActive = false;
    Reference<WaypointSystem> waypoints{this};
    Reference<Farm::Camera::CameraController> camera{this};
    Reference<AdventureCanvas> canvas{this};
    Reference<EventInterceptionOverlay> overlay{this};
    Engine::Dependency<SceneLoading::SceneLoader> sceneLoader{this};
};

}
