#include "economy/SagaController.h"
#include "content/AssetBundleManager.h"
#include "framework/core/Log.h"

namespace Bramblewick::Saga {

void SagaController::OnStart() {
    DataController::OnStart();
    user->UpdateLevel(ProceedLevel());
}

void SagaController::GoToLevel(int level) {
    if (level < 1)
        return Log::Warning("Saga Proceed Level could not be less or equal 0");
    if (level > levels->MaxProceedLevel())
        return Log::Warning(
            "Saga Proceed Level could not be more than Max Proceed Level which equals {0}", levels->MaxProceedLevel());
    Data()->proceedLevel = level;
    Save();
    AssetBundles::AssetBundleManager::Of(world()).SaveSagaLevel(level);
    user->UpdateLevel(level);
    Choose();
    OnProceedLevelChanged(level);
}

void SagaController::StartProceedLevel(bool isShowDialog) {
    Choose();
    levels->StartSagaLevel(ProceedLevel(), isShowDialog, {this, [this] { GoToNext(); }});
}

void SagaController::Choose() { levels->ChooseLevel(std::min(ProceedLevel(), levels->MaxProceedLevel() - 1)); }

}
