#include "events/adventure/AdventureRewardController.h"
#include "content/UserGroup.h"
#include "events/adventure/AdventureController.h"
#include "events/adventure/AdventureProgress.h"
#include "events/adventure/AdventureSettings.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/flow/RewardSettings.h"
#include "match3/mechanics/Module.h"

namespace Bramblewick::Events {

using Wishes::Resource;

bool AdventureResourceController::RemoveResource(Resource resource, int value) {
    if (value < 0 || Get(resource) < value)
        return false;
    Set(resource, std::int64_t(Get(resource)) - value);
    return true;
}

void AdventureRewardController::Init() {
    match3->OnLevelWon.Add(this, [this](const Reward& reward) {
        if (!player->InEvent())
            return;
        int level = progress->Level();  // it goes up later in the same call
        Data()->pendingReward = PendingReward{reward, level, progress->ClosedStage(level)};
        Save();
    });
    match3->OnExtraCoins.Add(this, [this](int diamonds) {
        if (!player->InEvent() || !Data()->pendingReward || diamonds <= 0)
            return;
        Data()->pendingReward->reward.ExtraCoins += diamonds;
        Save();
    });
    match3->OnLevelLose.Add(this, [this](bool) {
        if (player->InEvent())
            adventure->LoadScene({});
    });
}

Reward AdventureRewardController::GetReward() const {
    if (progress->IsEventFinished())
        return {};
    int level = progress->Level();
    auto row = levelRewards->GetRewardForOrder(level);
    bool isHard = design->difficulty.IsHardLevel(true, level, UserGroup::Of(world()).Value());
    // A level that was won before pays its stars only.
    int diamonds = !progress->HasBeatNewLevel() ? 0 : isHard ? row.hardLevelCoinsCount : row.coinsCount;
    return {.Coins = diamonds, .Count = row.rewardCount};
}

void AdventureRewardController::ShowReward(const Reward&, int) { adventure->LoadScene({}); }

std::vector<RewardItem> AdventureRewardController::PayPendingReward() {
    auto pending = std::exchange(Data()->pendingReward, std::nullopt);
    if (!pending)
        return {};
    Save();
    auto& reward = pending->reward;
    if (reward.Count > 0)
        resources->AddResource(Resource::Star, reward.Count);
    if (int diamonds = reward.Coins + reward.ExtraCoins; diamonds > 0)
        rewards->EnrollReward({ItemType::Coin, diamonds}, Locations::AdventureEvent, true);
    if (!pending->closedStage)
        return {};
    auto gifts = settings->GetRewardsForStage(*pending->closedStage);
    rewards->EnrollRewards(gifts, Locations::AdventureEvent, true);
    return gifts;
}

}
