#include "events/adventure/AdventureRewardController.h"
#include "events/adventure/AdventureController.h"
#include "events/adventure/AdventureProgress.h"
#include "events/adventure/AdventureSettings.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/flow/RewardSettings.h"
#include "match3/model/Match3Settings.h"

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
        if (match3->IsSagaLevel())
            return;
        Data()->pendingReward = PendingReward{reward, progress->Level()};  // it goes up later in the same call
        Save();
    });
    match3->OnExtraCoins.Add(this, [this](int diamonds) {
        if (match3->IsSagaLevel() || !Data()->pendingReward || diamonds <= 0)
            return;
        Data()->pendingReward->reward.ExtraCoins += diamonds;
        Save();
    });
    match3->OnLevelLose.Add(this, [this](bool) {
        if (!match3->IsSagaLevel())
            adventure->LoadScene({});
    });
}

Reward AdventureRewardController::GetReward() const {
    if (progress->IsEventFinished())
        return {};
    int level = progress->Level();
    auto row = levelRewards->GetRewardForOrder(level);
    bool isHard = match3->LevelDifficulty() == Match3::DifficultyLevel::Hard;
    // A level that was won before pays its stars only.
    int diamonds = !progress->HasBeatNewLevel() ? 0 : isHard ? row.hardLevelCoinsCount : row.coinsCount;
    return {.Coins = diamonds, .Count = row.rewardCount};
}

void AdventureRewardController::ShowReward(const Reward&, int) { adventure->LoadScene({}); }

AdventureRewardController::Paid AdventureRewardController::PayPendingReward() {
    auto pending = std::exchange(Data()->pendingReward, std::nullopt);
    if (!pending)
        return {};
    Save();
    auto& reward = pending->reward;
    if (reward.Count > 0)
        resources->AddResource(Resource::Star, reward.Count);
    Paid paid{.diamonds = std::max(reward.Coins + reward.ExtraCoins, 0)};
    if (paid.diamonds)
        rewards->EnrollReward({ItemType::Coin, paid.diamonds}, Locations::AdventureEvent, true);
    if (auto stage = progress->ClosedStage(pending->level)) {
        paid.gifts = settings->GetRewardsForStage(*stage);
        rewards->EnrollRewards(paid.gifts, Locations::AdventureEvent, true);
    }
    return paid;
}

}
