#include "economy/SagaController.h"
#include "content/AssetBundleManager.h"
#include "engine/console/Console.h"
#include "framework/core/Log.h"
#include "triggers/TriggerSystem.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"
#include "ui/WindowData.h"

namespace Bramblewick::Saga {

using Triggers::TriggerIntParameters;

void SagaController::OnInjected() {
    DataController::OnInjected();
    FollowMigrations(*migrationEvents);
    for (auto* id : {"1_0_2", "1_1_0", "1_3_2", "1_4_0", "1_4_1"})  // other rooms' migrations ask for the level
        AddMigration(std::string("Migration_") + id + "_BeforeStart", [this] { Load(); });
    for (auto* id : {"1_0_2", "1_4_1"})
        AddMigration(std::string("Migration_") + id + "_Complete", [this] { Save(); });
    Engine::Console::Of(*this).Add(
        this, "SetProceedLevel", "Goes on with another level", [this](int level) { GoToLevel(level); });
}

void SagaController::OnStart() {
    DataController::OnStart();
    user->UpdateLevel(ProceedLevel());
}

void SagaController::Init() { triggers->SetIntParameter(TriggerIntParameters::saga_level, ProceedLevel()); }

int SagaController::LoadProceedLevel() {
    if (!Data())
        Load();
    return ProceedLevel();
}

void SagaController::GoToLevel(int level) {
    if (level < 1)
        return Log::Warning("Saga Proceed Level could not be less or equal 0");
    if (level > MaxProceedLevel())
        return Log::Warning(
            "Saga Proceed Level could not be more than Max Proceed Level which equals {0}", MaxProceedLevel());
    Data()->proceedLevel = level;
    Save();
    triggers->SetIntParameter(TriggerIntParameters::saga_level, level);
    AssetBundles::AssetBundleManager::Of(world()).SaveSagaLevel(level);
    user->UpdateLevel(level);
    OnProceedLevelChanged(level);
}

void SagaController::StartProceedLevel(bool isShowDialog) {
    int level = ProceedLevel();
    if (IsEveryLevelWon())
        return uiManager->ShowSystemWindow({.Data = SystemWindow::Data{.type = "finish_game"}}, TargetDialog::NEW);
    auto& content = AssetBundles::AssetBundleManager::Of(world());
    if (content.IsContentReady(level))
        return levels->StartSagaLevel(level, isShowDialog, {this, [this] { GoToNext(); }});
    auto noInternet = [this] { uiManager->ShowDialogWindow("NoInternetWindow", {}, TargetDialog::CURRENT); };
    uiManager->ShowDialogWindow("ContentLoadingWindow",
        {.Data =
                ContentLoadingWindowData{
                    .sagaLevel = level, .size = "1000 KiB", .onFailed = {this, noInternet}, .callback = &content}},
        TargetDialog::NEW);
}

void SagaController::ShowNotEnoughResourceWindow(Callback<> onClose) {
    uiManager->ShowNotEnoughResourceWindow({this, [this] { StartProceedLevel(true); }}, std::move(onClose));
}

}
