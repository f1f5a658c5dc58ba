#pragma once
#include "framework/core/Reference.h"
#include "services/Rewards.h"
#include "ui/FarmViewEvents.h"

namespace Bramblewick {
class FlyingInterfaceItemObject;
class ResourcesIconsOverlay;
}

namespace Bramblewick::Farm {

// Among the things at home: rewards that the player has already fly to their counters, perhaps out of a gift.
class SpawnRewardItemsEvent : public AbstractFarmViewEvent {
public:
    SpawnRewardItemsEvent(std::vector<RewardItem> rewards, std::int32_t priority, float delay, Callback<> onFinish = {},
        bool waitingTap = false, FlyingInterfaceItemObject* gift = nullptr);
    Engine::Routine Perform() override;

private:
    std::vector<RewardItem> rewards;
    Callback<> onFinish;
    bool waitingTap, eventIsFinished = false;
    Engine::Ptr<FlyingInterfaceItemObject> gift;
    Reference<ResourcesIconsOverlay> overlay{this};
};

}
