#pragma once
#include "framework/core/Callback.h"
#include "framework/core/Reference.h"
#include "services/Rewards.h"
#include "ui/FarmViewEventQueue.h"

// What happens on the adventure's map by itself, one thing after the other.
namespace Bramblewick {
class ResourcesIconsOverlay;
class UiManager;
namespace Audio {
class AudioManager;
}
namespace Triggers {
class TriggerSystem;
}
namespace Farm::Camera {
class CameraController;
}
}

namespace Bramblewick::Events {

class AdventureCanvas;
class AdventureShopButton;
class LevelPointerProviderBehaviour;
class WaypointSystem;

// The puppies go to another level.
class PuppyMovementEvent : public Farm::AbstractFarmViewEvent {
public:
    Engine::Routine Perform() override;

protected:
    explicit PuppyMovementEvent(int toLevel) : level(toLevel) { Priority = Farm::ShowOrder::PuppiesMove; }
    virtual void Move() = 0;
    int level;
    Reference<WaypointSystem> waypointSystem{this};
    Engine::Dependency<Audio::AudioManager> audioManager{this};
};

class ProgressUpEvent : public PuppyMovementEvent {
public:
    explicit ProgressUpEvent(int toLevel) : PuppyMovementEvent(toLevel) {}

protected:
    void Move() override;
};

class ProgressDownEvent : public PuppyMovementEvent {
public:
    ProgressDownEvent(int toLevel, int fromLevel) : PuppyMovementEvent(toLevel), initialLevel(fromLevel) {}

protected:
    void Move() override;

private:
    int initialLevel;
};

class PuppyHappyEvent : public Farm::AbstractFarmViewEvent {
public:
    PuppyHappyEvent() { Priority = Farm::ShowOrder::PuppiesCheer; }
    Engine::Routine Perform() override;

private:
    Reference<WaypointSystem> waypointSystem{this};
};

// Nobody waits for it.
class ZoomCameraEvent : public Farm::AbstractFarmViewEvent {
public:
    ZoomCameraEvent(float newZoom, float seconds, float secondsBefore)
        : zoom(newZoom), duration(seconds), delay(secondsBefore) {
        Priority = Farm::ShowOrder::CloserLook;
    }
    Engine::Routine Perform() override;

private:
    float zoom, duration, delay;
    Reference<Farm::Camera::CameraController> camera{this};
};

// Shows the gifts of a closed stage; the player has them already.
class ApplyStageRewards : public Farm::AbstractFarmViewEvent {
public:
    ApplyStageRewards(std::vector<RewardItem> gifts, Callback<> whenGiven)
        : rewards(std::move(gifts)), onGiven(std::move(whenGiven)) {
        Priority = Farm::ShowOrder::StageReward;
    }
    Engine::Routine Perform() override;

private:
    std::vector<RewardItem> rewards;
    Callback<> onGiven;
    bool isOver = false;
    Reference<ResourcesIconsOverlay> overlay{this};
    Reference<Farm::Camera::CameraController> camera{this};
    Reference<AdventureShopButton> button{this};
    Engine::Dependency<Triggers::TriggerSystem> triggerSystem{this};
    Engine::Dependency<Audio::AudioManager> audioManager{this};
};

class ChangeShopButtonVisibility : public Farm::AbstractFarmViewEvent {
public:
    ChangeShopButtonVisibility(bool isVisible, std::int32_t priority) : visible(isVisible) { Priority = priority; }
    Engine::Routine Perform() override;

private:
    bool visible;
    Reference<AdventureShopButton> button{this};
};

// The camera flies over a new stage while its levels pop up.
class NewStageCinematicCameraEvent : public Farm::AbstractFarmViewEvent {
public:
    NewStageCinematicCameraEvent(int stage, float seconds) : stageIndex(stage), duration(seconds) {
        Priority = Farm::ShowOrder::NewStage;
    }
    Engine::Routine Perform() override;

private:
    int stageIndex;
    float duration;
    bool isOver = false;
    Reference<Farm::Camera::CameraController> camera{this};
    Reference<LevelPointerProviderBehaviour> pointers{this};
    Reference<AdventureCanvas> canvas{this};
    Engine::Dependency<Audio::AudioManager> audioManager{this};
};

class ShowSnowAdventureFinish : public Farm::AbstractFarmViewEvent {
public:
    ShowSnowAdventureFinish() { Priority = Farm::ShowOrder::EventFinished; }
    Engine::Routine Perform() override;

private:
    bool isOver = false;
    Engine::Dependency<UiManager> uiManager{this};
    Engine::Dependency<Triggers::TriggerSystem> triggerSystem{this};
};

}
