#include "services/GameBehaviourController.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Core.h"
#include "framework/persistence/Storage.h"

namespace Bramblewick::GameBehaviourController {

void RestartApplicationWithDestroyStorage(World& world, bool shouldDestroyStorage) {
    world.FindService<Core>()->StopAndDestroyAndDestroyStorageIfYouWant(shouldDestroyStorage);
    world.scenes.LoadAsync("StartScene");
}

void Restart(World& world, bool keepLocalData) {
    world.scheduler.SetTimeScale(1);
    auto& core = *world.FindService<Core>();
    if (keepLocalData && core.IsCreated())
        core.DiContainer().Resolve<Lodestar::LocalStorage>().Save(true);  // what waits for a write ends with the core
    RestartApplicationWithDestroyStorage(world, !keepLocalData);
}

}
