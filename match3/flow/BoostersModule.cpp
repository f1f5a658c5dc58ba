#include "framework/core/Injectables.h"
#include "match3/flow/AnimalBoosters.h"
#include "match3/flow/AnimalBoosterSettings.h"
#include "match3/flow/BoosterInventory.h"
#include "match3/flow/BoosterSettings.h"
#include "match3/flow/BoosterShopSettings.h"

namespace Bramblewick {

void BoostersModule(Injectables& module) {
    using namespace Match3;
    module.SingletonAsset<BoosterSettings>("BoosterSettings", "match3/base");
    module.SingletonAsset<AnimalBoosterSettings>("GameDesign/AnimalBoosterSettings", "match3/base");
    module.SingletonAsset<BoosterShopSettings>("GameDesign/BoosterShopSettings", "match3/base");
    module.Singleton<BoosterInventory>();
    module.Singleton<AnimalBoosters>();
}

}
