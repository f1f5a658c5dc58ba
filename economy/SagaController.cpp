#include "economy/SagaController.h"
#include "content/AssetBundleManager.h"
#include "framework/core/Log.h"
#include "match3/mechanics/Module.h"
#include "match3/view/LevelChoice.h"

namespace Bramblewick::Saga {

int SagaController::MaxProceedLevel() const { return design->settings.maxProceedLevel; }

void SagaController::OnStart() {
    DataController::OnStart();
    user->UpdateLevel(ProceedLevel());
}

void SagaController::GoToLevel(int level) {
    if (level < 1)
        return Log::Warning("Saga Proceed Level could not be less or equal 0");
    if (level > MaxProceedLevel())
        return Log::Warning(
            "Saga Proceed Level could not be more than Max Proceed Level which equals {0}", MaxProceedLevel());
    Data()->proceedLevel = level;
    Save();
    AssetBundles::AssetBundleManager::Of(world()).SaveSagaLevel(level);
    user->UpdateLevel(level);
    Choose();
    if (OnProceedLevelChanged)
        OnProceedLevelChanged(level);
}

void SagaController::Choose() { choice->next = {.level = std::min(ProceedLevel(), MaxProceedLevel() - 1)}; }

}
