#include "services/GameBehaviourController.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Core.h"

namespace Bramblewick::GameBehaviourController {

void RestartApplicationWithDestroyStorage(World& world, bool shouldDestroyStorage) {
    world.FindService<Core>()->StopAndDestroyAndDestroyStorageIfYouWant(shouldDestroyStorage);
    world.scenes.LoadAsync("StartScene");
}

void Restart(World& world, bool keepLocalData) {
    world.scheduler.SetTimeScale(1);
    RestartApplicationWithDestroyStorage(world, !keepLocalData);
}

}
