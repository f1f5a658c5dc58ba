#include "framework/core/Injectables.h"
#include "match3/boosters/AnimalBoosters.h"
#include "match3/boosters/AnimalBoosterSettings.h"
#include "match3/boosters/AnimalBoosterUnlockWindow.h"
#include "match3/boosters/BoosterEscalationSetting.h"
#include "match3/boosters/BoosterGraphicSettings.h"
#include "match3/boosters/BoosterInventory.h"
#include "match3/boosters/BoosterPackBuyWindow.h"
#include "match3/boosters/BoosterSettings.h"
#include "match3/boosters/BoosterShop.h"
#include "match3/boosters/BoosterShopSettings.h"
#include "match3/boosters/BoostersSection.h"
#include "match3/boosters/DiamondsPanel.h"
#include "match3/boosters/LevelBoosterController.h"
#include "match3/boosters/SelectAnimalBoosterWindow.h"

namespace Bramblewick {

void BoostersModule(Injectables& module) {
    using namespace Match3;
    module.SingletonAsset<BoosterSettings>("BoosterSettings", "match3/base");
    module.SingletonAsset<AnimalBoosterSettings>("GameDesign/AnimalBoosterSettings", "match3/base");
    module.SingletonAsset<BoosterShopSettings>("GameDesign/BoosterShopSettings", "match3/base");
    module.SingletonAsset<BoosterEscalationSetting>("GameDesign/BoosterEscalationSetting", "match3/base");
    module.SingletonAsset<BoosterGraphicSettings>("View/BoosterGraphicSettings", "match3/base");
    module.Singleton<BoosterInventory>();
    module.Singleton<AnimalBoosters>();
    module.Singleton<BoosterShop>();
    module.Component<DiamondsPanel, BoosterPackBuyWindow, SelectAnimalBoosterWindow, SelectAnimalBoosterItem,
        AnimalBoosterUnlockWindow, BoostersSectionBehaviour, BoosterSlot>();
    module.Singleton<LevelBoosterController, LevelBoosterController, LevelBoosters>();
}

}
