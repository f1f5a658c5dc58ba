/*
 * Plays the shows of the adventure map: puppies that move or cheer, gifts, the flight to a new
 * stage and the closing window. The routines start sounds, camera moves and windows in other
 * systems, and wait for a time or a condition where the next step depends on it. Callbacks that
 * end such a wait set isOver, which the routine keeps asking for.
 */
#include "events/adventure/map/ViewEvents.h"
#include "events/adventure/map/LevelPointers.h"
#include "events/adventure/map/WaypointSystem.h"
#include "events/adventure/ui/AdventureHud.h"
#include "farm/world/terrain/CameraController.h"
#include "sound/AudioManager.h"
#include "triggers/TriggerSystem.h"
#include "ui/rewards/ResourcesIconsOverlay.h"
#include "ui/UiManager.h"

namespace Bramblewick::Events {

using namespace Engine;
using Triggers::TriggerEvents;

// ---- the puppies ----

Routine PuppyMovementEvent::Perform() {
    co_await Seconds{0.5f};
    Move();
    // The show lasts at least this second, even if no puppy travels; the check after it only makes
    // it longer.
    co_await Seconds{1};
    co_await Until{[this] { return !waypointSystem->AreAgentsOnTheirWay(); }};  // it may be far
}

void ProgressUpEvent::Move() {
    audioManager->PlaySound("snow_adventure_win_level");
    waypointSystem->MoveAgentsTo(level);
}

void ProgressDownEvent::Move() {
    // Nothing was lost, so there is no way to roll back along and no losing sound.
    if (level == initialLevel)
        return waypointSystem->OnRollbackFail();
    audioManager->PlaySound("snow_adventure_lose_level");
    waypointSystem->RollAgentsBack(initialLevel, level);
}

Routine PuppyHappyEvent::Perform() {
    waypointSystem->MakePuppiesHappy();
    co_await Seconds{1};
}

// ---- gifts ----

Routine ZoomCameraEvent::Perform() {
    // The routine ends a frame later without waiting for the zoom, so the callback holds copies
    // and doesn't reach into this event, which may be gone by then.
    camera->DoAfterDelay(
        delay, [camera = camera.get(), zoom = zoom, duration = duration] { camera->ZoomCamera(zoom, duration); });
    co_await NextFrame{};
}

Routine ApplyStageRewards::Perform() {
    audioManager->PlaySound("snow_adventure_get_reward");
    overlay->ShowRewardsFromGift(rewards, {this, [this] { isOver = true; }}, true);
    co_await Until{[this] { return isOver; }};
    // Called once the overlay has finished, but before the camera draws back; the trigger and the
    // button follow after that second.
    onGiven();
    camera->UnzoomCamera(1);
    co_await Seconds{1};
    triggerSystem->NotifyEventHappened(TriggerEvents::event_snowadventure_stage_reward);
    if (button)
        button->SetVisible(true);
}

Routine ChangeShopButtonVisibility::Perform() {
    if (button)
        button->SetVisible(visible);
    co_return;
}

// ---- a new stage ----

Routine NewStageCinematicCameraEvent::Perform() {
    // Indices count from zero, so 1 is the second stage; the first has no path here.
    static const std::map<int, std::string> paths{
        {1, "second_stage_path"}, {2, "third_stage_path"}, {3, "fourth_stage_path"}};
    const auto path = paths.find(stageIndex);
    const Vec3 home = camera->PointCameraLooksAt();
    if (canvas)
        canvas->Hide(0.1f);
    audioManager->PlaySound("snow_adventure_camera_fly");
    camera->AnimateByPathInterpolated(
        path == paths.end() ? "" : path->second, duration, 0, Vec3(0), true, {this, [this] { isOver = true; }});
    // If the callback has already come, there was no flight to wait for. The pointers then appear
    // at once, and the camera only needs its mode reset.
    const bool isMissing = isOver;
    pointers->ShowStageWithAnim(stageIndex, isMissing ? 0 : duration);
    co_await Until{[this] { return isOver; }};
    if (isMissing)
        camera->ResetMode();
    else {  // from the path's end back to where the puppies stand
        // The flight has left the flag set; without this the next wait would end at once, and the
        // camera would be unlocked before it got home.
        isOver = false;
        camera->LockCamera(home, camera->defaultRotation, camera->zoomParameters.defaultZoom, 1.5f,
            {this, [this] { isOver = true; }}, 0, false);
        co_await Until{[this] { return isOver; }};
        camera->UnlockCamera({});
    }
    if (canvas)
        canvas->Show(0.1f);
}

// ---- the end ----

Routine ShowSnowAdventureFinish::Perform() {
    // The trigger hears of the end when the window is about to open, not when the player closes
    // it.
    triggerSystem->NotifyEventHappened(TriggerEvents::event_snow_adventure_finished);
    uiManager->ShowDialogWindow(
        "AdventureFinishWindow", {.OnCloseCallback = {this, [this] { isOver = true; }}}, TargetDialog::CURRENT);
    co_await Until{[this] { return isOver; }};
}

}
