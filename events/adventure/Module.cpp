#include "economy/RewardHandler.h"
#include "events/adventure/AdventureController.h"
#include "events/adventure/AdventureLives.h"
#include "events/adventure/AdventureProgressController.h"
#include "events/adventure/AdventureRewardController.h"
#include "events/adventure/AdventureShop.h"
#include "match3/flow/RewardSettings.h"

namespace Bramblewick {

void AdventureModule(Injectables& module) {
    using namespace Events;
    module.SingletonAsset<AdventureSettings>("GameDesign/AdventureSettings");
    module.SingletonAsset<AdventureProgressSettings>("GameDesign/AdventureProgressSettings");
    module.SingletonAsset<Wishes::Rewards::RewardSettings>("GameDesign/AdventureRewards", {}, "AdventureRewards");
    module.SingletonAsset<Farm::Settings::FarmShopSettings>("GameDesign/AdventureShop", {}, "AdventureShop");
    module.Singleton<AdventureLives, AdventureLives, Match3::IMatch3Lives>("AdventureEvent");
    module.Singleton<AdventureResourceController>();
    module.Singleton<AdventureController, AdventureController, GameEvent, SceneTransferProvider>("AdventureEvent");
    module.Singleton<AdventureRewardController, AdventureRewardController, RewardHandler>(adventureRewards);
    module.Singleton<AdventureProgressController, AdventureProgress>();
    module.Singleton<AdventureShop, AdventureShopInfo>();
}

}
