/*
 * Loads the farm scene through one routine that waits until no scene is loading; requests made
 * while it runs start no second one. Each farm scene that gets loaded is logged as a placement.
 */
#include "farm/world/MyFarmLoader.h"
#include "framework/core/Tools.h"

namespace Bramblewick::Farm {

void MyFarmLoader::OnInjected() {
    sceneLoader->OnSceneLoaded.Add(this, [this](const std::string& scene) {
        if (Tools::IsFarmScene(scene))
            placements->LogPlacement(Placements::MapOpen);
    });
}

void MyFarmLoader::LoadMyFarm() {
    if (!going || going->Done())
        going = StartRoutine(Go());
}

Engine::Routine MyFarmLoader::Go() {
    co_await Engine::Until{[this] { return !sceneLoader->IsAnySceneLoadingRightNow(); }};
    sceneLoader->LoadSceneAsync("Farm");
}

}
