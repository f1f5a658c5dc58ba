#include "framework/core/Injectables.h"
#include "match3/flow/RewardController.h"
#include "match3/flow/RewardSettings.h"

namespace Bramblewick {

void LevelRewardsModule(Injectables& module) {
    module.SingletonAsset<Wishes::Rewards::RewardSettings>("Wishes/RewardSettings", "farm/base_db", "FarmRewards");
    module.Singleton<Wishes::Rewards::RewardController>();
    module.Singleton<Wishes::Rewards::Match3RewardProviderImpl, Match3RewardProvider>();
}

}
