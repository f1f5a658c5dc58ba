#include "farm/world/Icons.h"
#include "farm/world/MyFarmLoader.h"

namespace Bramblewick {

void FarmWorldModule(Injectables& module) {
    module.Singleton<Farm::MyFarmLoader, SceneTransferProvider, GameStart::Farm>("MyFarm");
    module.SingletonAsset<ResourceIcons>("Wishes/ResourceIcons", "farm/base_db");
    module.SceneSingletonAsset<AccessoryIcons>("Graphics/AccessoryIcons", "farm/base_db");
}

}
