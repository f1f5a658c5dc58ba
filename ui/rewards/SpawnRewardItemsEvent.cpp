#include "ui/rewards/SpawnRewardItemsEvent.h"
#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "ui/rewards/ResourcesIconsOverlay.h"

namespace Bramblewick::Farm {

SpawnRewardItemsEvent::SpawnRewardItemsEvent(std::vector<RewardItem> items, std::int32_t priority, float delay,
    Callback<> finish, bool tap, FlyingInterfaceItemObject* present)
    : rewards(std::move(items)), onFinish(std::move(finish)), waitingTap(tap), gift(present) {
    Priority = priority;
    Delay = delay;
}

Engine::Routine SpawnRewardItemsEvent::Perform() {
    Callback<> done{this, [this] {
                        onFinish();
                        eventIsFinished = true;
                    }};
    if (overlay)
        overlay->ShowRewards(rewards, done, waitingTap, gift.get());
    else
        done();
    co_await Engine::Until{[this] { return eventIsFinished; }};
}

}
