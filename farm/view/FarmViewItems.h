#pragma once
#include "farm/objects/animals/DogDialogs.h"
#include "framework/core/Reference.h"
#include "services/Rewards.h"
#include "ui/FarmViewEvents.h"

namespace Bramblewick {
class FlyingInterfaceItemObject;
class IObjectRewardProvider;
}

// The farm's own events for the queue at home. Nobody queues them yet, but for the first.
namespace Bramblewick::Farm {

class FarmViewBuildingsHandler;
class FarmViewAnimalsInfo;
class FarmViewIndicatorsHandler;
namespace Camera {
class CameraController;
}
namespace MapObjects::Buildings {
class BuildingView;
}

// What floats over the animals comes after all else has been shown.
class ActivateAnimalIndicatorsEvent : public AbstractFarmViewEvent {
public:
    ActivateAnimalIndicatorsEvent() { Priority = ShowOrder::Indicators; }
    Engine::Routine Perform() override;

private:
    Reference<FarmViewIndicatorsHandler> indicators{this};
};

class ActivateUpgradeBuildingsIndicatorsEvent : public AbstractFarmViewEvent {
public:
    explicit ActivateUpgradeBuildingsIndicatorsEvent(bool isToolboxReward) {
        Priority = isToolboxReward ? ShowOrder::RewardedUpgrades : ShowOrder::Upgrades;
    }
    Engine::Routine Perform() override;

private:
    Reference<FarmViewBuildingsHandler> buildings{this};
};

class CenterOnUpgradableBuildingEvent : public AbstractFarmViewEvent {
public:
    explicit CenterOnUpgradableBuildingEvent(MapObjects::Buildings::BuildingView& building);
    Engine::Routine Perform() override;

private:
    Engine::Ptr<MapObjects::Buildings::BuildingView> building;
    Reference<Camera::CameraController> camera{this};
};

class ShowDogHouseBubbleEvent : public AbstractFarmViewEvent {
public:
    ShowDogHouseBubbleEvent(UI::Dog::Icon icon, UI::Dog::Priority bubblePriority)
        : icon(icon), bubblePriority(bubblePriority) {
        Priority = ShowOrder::Indicators;
    }
    Engine::Routine Perform() override;

private:
    UI::Dog::Icon icon;
    UI::Dog::Priority bubblePriority;  // among what the dog says
    Reference<FarmViewAnimalsInfo> animals{this};
};

// Something new grows where `root` is, and flies to its target: an object, or the place of its kind.
class ShowNewFlyingObject : public AbstractFarmViewEvent {
public:
    struct FlyingObject {
        std::string sceneObject;  // a template with a FlyingInterfaceItemObject
        float startScale = 1, finalScale = 1, scaleTime = 0.35f;
    };
    ShowNewFlyingObject(
        FlyingObject flying, Engine::SceneObject& target, Engine::SceneObject& root, Callback<> onComplete);
    ShowNewFlyingObject(FlyingObject flying, ItemType itemType, Engine::SceneObject& root, Callback<> onComplete);
    Engine::Routine Perform() override;

private:
    FlyingObject flying;
    Engine::Ptr<Engine::SceneObject> target, root;
    ItemType itemType = ItemType::None;
    Callback<> onComplete;
    bool eventIsFinished = false;
    Dependency<IObjectRewardProvider> provider{this};
};

}
