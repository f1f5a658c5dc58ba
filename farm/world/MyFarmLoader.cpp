#include "farm/world/MyFarmLoader.h"

namespace Bramblewick::Farm {

void MyFarmLoader::LoadMyFarm() {
    if (!sceneLoader->IsAnySceneLoadingRightNow())
        sceneLoader->LoadSceneAsync("Farm");
}

}
