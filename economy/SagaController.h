#pragma once
#include "content/GameStart.h"
#include "economy/SagaInfo.h"
#include "framework/core/SceneLoader.h"
#include "framework/persistence/DataController.h"
#include "framework/persistence/User.h"

namespace Bramblewick::Match3 {
class Match3GameDesign;
}
namespace Bramblewick::Match3::View {
struct LevelChoice;
}

namespace Bramblewick::Saga {

struct SagaState {
    std::optional<int> proceedLevel = 1;
    REFLECT(proceedLevel)
};

// Keeps which level comes next, in the player's save and wherever else it must be known.
class SagaController : public DataController<SagaState>,
                       public SagaModificator,
                       public GameStart::Progress,
                       public SceneLoading::Progress {
public:
    const char* componentName() const override { return "saga"; }
    int ProceedLevel() const override { return Data() ? Data()->proceedLevel.value_or(1) : 1; }
    bool IsFirstLevelNext() const override { return ProceedLevel() == 1; }
    int MaxProceedLevel() const;  // reached when every level has been won
    void GoToLevel(int level);    // refused, with a warning, outside 1 to the greatest
    void GoToNext() override { GoToLevel(ProceedLevel() + 1); }

protected:
    void Init() override { Choose(); }
    void OnStart() override;

private:
    void Choose();  // what the scene "Match" plays next
    Dependency<Lodestar::User> user{this};
    Dependency<Match3::Match3GameDesign> design{this};
    Dependency<Match3::View::LevelChoice> choice{this};
};

}
