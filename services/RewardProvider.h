#pragma once
#include "services/Rewards.h"

namespace Bramblewick {

class RewardProvider : public Object, public IRewardProvider {
public:
    void AddEnroll(ItemType type, const Object* owner, Enroll enroll) override;
    std::vector<RewardItem> GetNonEmptyRewards(const std::vector<RewardItem>& rewards) const override;
    void EnrollRewards(const std::vector<RewardItem>& rewards, const std::string& location, bool updateUI) override;
    void EnrollReward(const RewardItem& reward, const std::string& location, bool updateUI) override;

private:
    struct Entry {
        Life owner;
        Enroll enroll;
    };
    std::map<ItemType, Entry> dictDirectReward;
};

}
