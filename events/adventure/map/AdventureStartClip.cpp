#include "events/adventure/map/AdventureStartClip.h"
#include "engine/base/Random.h"
#include "events/adventure/map/WaypointSystem.h"
#include "events/adventure/ui/AdventureHud.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/core/SceneLoader.h"
#include "ui/EventInterceptionOverlay.h"

namespace Bramblewick::Events {

using namespace Engine;

Routine AdventureStartClip::Show() {
    if (std::exchange(isActive, true))
        co_return;
    if (canvas)
        canvas->Hide(0);
    if (overlay)
        overlay->Show(this);
    for (int i = 0; i < 20 && waypoints->Agents().empty(); ++i)
        co_await Seconds{0.05f};
    if (!waypoints->Agents().empty())
        co_await Fly();
    if (canvas)
        canvas->Show(0);
    if (overlay)
        overlay->Hide();
    isActive = false;
}

Routine AdventureStartClip::Fly() {
    auto& eye = camera->object();
    const Vec3 home = eye.localPosition();
    const Quat homeRotation = eye.localRotation();
    camera->mode = Farm::Camera::CameraMode::Cinematic;  // it moves the camera no more
    for (auto* puppy : waypoints->Agents())
        puppy->object().SetActive(false);

    auto* source = airshipTemplate.empty() ? nullptr : world().scenes.FindTemplate(airshipTemplate);
    Ptr<SceneObject> airship = source ? world().scenes.Instantiate(*source) : world().scenes.Create("Airship");
    airship->SetLocalPosition(airshipStart);
    eye.SetLocalAngles(CameraRotation);
    eye.SetLocalPosition(airshipStart + CameraShift);
    co_await Until{[this] { return !sceneLoader->IsAnySceneLoadingRightNow(); }};

    Tween::RotateTo(*airship, Vec3(-AirshipShakeAmplitude), FlightTime + DescentTime)
        .Eased(Ease::InOutFlash, AirshipShakeAmplitude, 1);
    auto flight = Tween::LocalMove(*airship, airshipFinish, FlightTime).Eased(Ease::OutQuad).OnUpdate(this, [=, this] {
        camera->object().SetLocalPosition(airship->localPosition() + CameraShift);
    });
    co_await flight.Finished();

    // It goes on to where its bow points.
    Tween::LocalMove(*airship, airshipFinish + Vec3(-16, 4, 0), DescentTime + restoreTime).Eased(Ease::InQuad);
    const float between = (airship->localPosition().z + CameraShift.z + home.z) / 2;
    auto descent = Tween::LocalMove(eye, {home.x, home.y, between}, DescentTime).Eased(Ease::InSine);
    const float running = std::max(DescentTime + restoreTime - PuppiesAppearTime, 0.0f);
    DoAfterDelay(PuppiesAppearTime, [this, running] {
        for (auto* puppy : waypoints->Agents())
            StartRoutine(RunIn(puppy, running));
    });
    co_await descent.Finished();

    if (canvas)
        canvas->Show(restoreTime);
    Tween::RotateTo(eye, homeRotation, restoreTime).Eased(Ease::OutSine);
    co_await Tween::LocalMove(eye, home, restoreTime).Eased(Ease::OutSine).Finished();
    if (airship)
        airship->Destroy();
    camera->ResetMode();
}

Routine AdventureStartClip::RunIn(PuppyAgentBehaviour* puppy, float duration) {
    auto& object = puppy->object();
    const Vec3 place = object.localPosition();
    object.SetActive(true);
    object.SetLocalPosition(place + PuppiesAppearPositionOffset);
    puppy->LookAt(place);
    auto run = Tween::LocalMove(object, place, duration);
    auto* animator = object.GetComponentInChildren<Animator>();
    // They don't jump in step.
    float begun = ChanceForShow(*this).Range(0.0f, PuppySingleJumpTime);
    while (run.IsActive()) {
        if (animator)
            animator->Play("Jump", 0, begun / std::max(PuppySingleJumpTime, 0.01f));
        co_await Seconds{std::max(PuppySingleJumpTime - begun, 0.02f)};
        begun = 0;
    }
    if (animator)
        animator->Play("Idle");
    puppy->LookAt(waypoints->GetWaypointByLevel(1).GetLocation());
}

}
