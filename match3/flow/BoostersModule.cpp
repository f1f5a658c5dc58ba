#include "framework/core/Injectables.h"
#include "match3/flow/AnimalBoosters.h"
#include "match3/flow/AnimalBoosterSettings.h"
#include "match3/flow/AnimalBoosterUnlockWindow.h"
#include "match3/flow/BoosterGraphicSettings.h"
#include "match3/flow/BoosterInventory.h"
#include "match3/flow/BoosterPackBuyWindow.h"
#include "match3/flow/BoosterSettings.h"
#include "match3/flow/BoosterShop.h"
#include "match3/flow/BoosterShopSettings.h"
#include "match3/flow/BoostersSection.h"
#include "match3/flow/DiamondsPanel.h"
#include "match3/flow/LevelBoosterController.h"
#include "match3/flow/SelectAnimalBoosterWindow.h"

namespace Bramblewick {

void BoostersModule(Injectables& module) {
    using namespace Match3;
    module.SingletonAsset<BoosterSettings>("BoosterSettings", "match3/base");
    module.SingletonAsset<AnimalBoosterSettings>("GameDesign/AnimalBoosterSettings", "match3/base");
    module.SingletonAsset<BoosterShopSettings>("GameDesign/BoosterShopSettings", "match3/base");
    module.SingletonAsset<BoosterGraphicSettings>("View/BoosterGraphicSettings", "match3/base");
    module.Singleton<BoosterInventory>();
    module.Singleton<AnimalBoosters>();
    module.Singleton<BoosterShop>();
    module.Component<DiamondsPanel, BoosterPackBuyWindow, SelectAnimalBoosterWindow, SelectAnimalBoosterItem,
        AnimalBoosterUnlockWindow, BoostersSectionBehaviour, BoosterSlot>();
    module.Singleton<LevelBoosterController, LevelBoosterController, LevelBoosters>();
}

}
