#include "services/RewardProvider.h"
#include "framework/core/Log.h"

namespace Bramblewick {

void RewardProvider::AddEnroll(ItemType type, const Object* owner, Enroll enroll) {
    dictDirectReward[type] = {owner->Alive(), std::move(enroll)};
}

std::vector<RewardItem> RewardProvider::GetNonEmptyRewards(const std::vector<RewardItem>& rewards) const {
    auto some = rewards;
    std::erase_if(some, [](const RewardItem& reward) { return reward.Type == ItemType::None; });
    return some;
}

void RewardProvider::EnrollRewards(const std::vector<RewardItem>& rewards, const std::string& location, bool updateUI) {
    for (auto& reward : rewards)
        EnrollReward(reward, location, updateUI);
}

void RewardProvider::EnrollReward(const RewardItem& reward, const std::string& location, bool updateUI) {
    if (reward.Type == ItemType::None)
        return;
    auto found = dictDirectReward.find(reward.Type);
    if (found == dictDirectReward.end() || !found->second.owner)
        return Log::Error("Nobody can give the player {0} {1}", reward.Count, ToText(reward.Type));
    found->second.enroll(reward, location, updateUI);
}

}
