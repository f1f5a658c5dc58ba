#include "farm/world/MyFarmLoader.h"

namespace Bramblewick {

void FarmWorldModule(Injectables& module) {
    module.Singleton<Farm::MyFarmLoader, SceneTransferProvider, GameStart::Farm>("MyFarm");
}

}
