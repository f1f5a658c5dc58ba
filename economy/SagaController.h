#pragma once
#include "economy/LevelStarter.h"
#include "economy/SagaModificator.h"
#include "framework/link/User.h"
#include "framework/persistence/DataController.h"

namespace Bramblewick::Saga {

struct SagaState {
    std::optional<int> proceedLevel = 1;
    REFLECT(proceedLevel)
};

// Keeps which level comes next, in the player's save and wherever else it must be known.
class SagaController : public DataController<SagaState>, public SagaModificator {
public:
    const char* componentName() const override { return "saga"; }
    int ProceedLevel() const override { return Data() ? Data()->proceedLevel.value_or(1) : 1; }
    void GoToLevel(int level);  // refused, with a warning, outside 1 to the greatest
    void StartProceedLevel(bool isShowDialog) override;
    void GoToNext() override { GoToLevel(ProceedLevel() + 1); }

protected:
    void Init() override { Choose(); }
    void OnStart() override;

private:
    void Choose();  // what the scene "Match" plays next
    Dependency<Lodestar::User> user{this};
    Dependency<LevelStarter> levels{this};
};

}
