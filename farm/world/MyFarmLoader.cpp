#include "farm/world/MyFarmLoader.h"

namespace Bramblewick::Farm {

void MyFarmLoader::LoadMyFarm() {
    if (!going || going->Done())
        going = StartRoutine(Go());
}

Engine::Routine MyFarmLoader::Go() {
    co_await Engine::Until{[this] { return !sceneLoader->IsAnySceneLoadingRightNow(); }};
    sceneLoader->LoadSceneAsync("Farm");
}

}
