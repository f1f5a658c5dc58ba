#pragma once
#include "economy/LevelStarter.h"
#include "economy/SagaModificator.h"
#include "framework/link/Migrations.h"
#include "framework/link/User.h"
#include "framework/persistence/DataController.h"
#include "triggers/MigrationSources.h"

namespace Bramblewick {
class UiManager;
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Saga {

struct SagaState {
    std::optional<int> proceedLevel = 1;
    REFLECT(proceedLevel)
};

// Keeps which level comes next, in the player's save and wherever else it must be known.
class SagaController : public DataController<SagaState>,
                       public SagaModificator,
                       public SagaLevelEditorLoader,
                       public SagaMigrationInfo {
public:
    const char* componentName() const override { return "saga"; }
    void OnInjected() override;
    int ProceedLevel() const override { return Data() ? Data()->proceedLevel.value_or(1) : 1; }
    int LoadProceedLevel() override;
    int MaxProceedLevel() const { return levels->MaxProceedLevel(); }
    bool IsEveryLevelWon() const override { return ProceedLevel() >= MaxProceedLevel(); }
    void GoToLevel(int level);  // refused, with a warning, outside 1 to the greatest
    void GoToNext() override { GoToLevel(ProceedLevel() + 1); }
    void GoToMatch3LevelWithoutSavingState(int level) override { GoToLevel(level); }
    void StartProceedLevel(bool isShowDialog) override;
    void ShowNotEnoughResourceWindow(Callback<> onClose) override;

protected:
    void Init() override;
    void OnStart() override;
    void PutRight(SagaState& state) override {  // more than there are levels: a newer version's
        state.proceedLevel = std::max(state.proceedLevel.value_or(1), 1);
    }

private:
    Dependency<Lodestar::User> user{this};
    Dependency<LevelStarter> levels{this};
    Dependency<UiManager> uiManager{this};
    Dependency<Triggers::TriggerSystem> triggers{this};
    Dependency<MigrationEvents> migrationEvents{this};
};

}
