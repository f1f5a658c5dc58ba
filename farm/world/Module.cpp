#include "farm/world/AccessoryController.h"
#include "farm/world/AnimalSettings.h"
#include "farm/world/BuildingSettings.h"
#include "farm/world/FarmController.h"
#include "farm/world/FarmHerd.h"
#include "farm/world/FarmSettingsAdapterImplementation.h"
#include "farm/world/HeartsController.h"
#include "farm/world/Icons.h"

namespace Bramblewick {

void FarmWorldModule(Injectables& module) {
    using namespace Farm;
    using namespace Farm::Settings;
    module.world.scenes.layers.insert({{"Default", 0}, {"Animals", 10}, {"InvisibleByCamera", 11}});
    module.SingletonAsset<FarmSettings, FarmSettings, Inventories::StartingGoods>("GameDesign/Farm", "farm/base_db");
    module.SingletonAsset<FarmShopSettings>("GameDesign/FarmShop", "farm/base_db", "FarmShop");
    module.SingletonAsset<UpgradeBuildingSettings>("GameDesign/UpgradeBuildingsSettings", "farm/base_db");
    module.SingletonAsset<FarmAnimalSettings>("Graphics/FarmAnimals", "farm/base_db");
    module.SceneSingletonAsset<FarmBuildingSettings>("Graphics/FarmBuildings", "farm/base_db");
    module.SingletonAsset<FarmObjectSettings>("Graphics/FarmObjects", "farm/base_db");
    module.Singleton<FarmSettingsAdapterImplementation, FarmSettingsAdapter>();
    module.Singleton<AccessoryController, AccessoryGenerator>();
    module.SingletonAsset<HeartsSpawnTimetable>("GameDesign/HeartsSpawnTimetable", "farm/base_db");
    module.Singleton<HeartsController, HeartsGenerator>();
    module.Singleton<FarmController, FarmControllerAnimalHandler, FarmControllerBuildingHandler,
        FarmControllerBlockerHandler, FarmControllerAreaHandler, FarmControllerStateHandler,
        FarmControllerMigrationHandler, UpgradeBuildingHandler, FarmInformationHandler, GeneralFarmInfo, MyFarmLoader,
        SceneTransferProvider, GameStart::Farm, FarmMigrationInfo, FarmController>("MyFarm");
    module.Singleton<FarmHerd, GrownAnimals>();
    module.SingletonAsset<ResourceIcons>("Wishes/ResourceIcons", "farm/base_db");
    module.SceneSingletonAsset<AccessoryIcons>("Graphics/AccessoryIcons", "farm/base_db");
}

}
