#include "tutorial/farm/FarmTutorialController.h"
#include "farm/world/FarmHandlers.h"
#include "framework/core/SceneLoader.h"
#include "tutorial/FarmTutorialPanel.h"

namespace Bramblewick::Tutorial {

void FarmTutorialController::OnAwake() {
    loader->onFarmLoaded.Add(this, [this] { Activate(farmTutorials->GetTutorialBlocks()); });
    scenes->OnSceneLoadStarted.Add(this, [this](const std::string&) { End(false); });
}

void FarmTutorialController::OnDestroy() {
    loader->onFarmLoaded.Remove(this);
    scenes->OnSceneLoadStarted.Remove(this);
    TutorialController::OnDestroy();
}

}
