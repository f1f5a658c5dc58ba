#include "tutorial/farm/FarmTutorialController.h"
#include "farm/world/FarmHandlers.h"
#include "framework/core/SceneLoader.h"
#include "tutorial/FarmTutorialPanel.h"

namespace Bramblewick::Tutorial {

void FarmTutorialController::OnAwake() {
    loader->onFarmLoaded.Add(this, [this] { Activate(farmTutorials->GetTutorialBlocks()); });
    scenes->OnBeforeSceneLoaded.Add(this, [this](const std::string&) { End(false); });
}

void FarmTutorialController::OnDestroy() {
    loader->onFarmLoaded.Remove(this);
    scenes->OnBeforeSceneLoaded.Remove(this);
    TutorialController::OnDestroy();
}

}
