#include "cheats/CheaterModule.h"
#include "cheats/Module.h"
#include "cheats/Rows.h"
#include "economy/LevelStarter.h"
#include "engine/base/Number.h"
#include "framework/core/SagaInfo.h"
#include "framework/core/Tools.h"

namespace Bramblewick::Cheater {

// The level that is played.
class Match3CheaterModule : public CheaterModule {
    std::string Name() const override { return "Match 3"; }
    bool IsActive() const override { return Scene() == "Match"; }
    void Activate() override {
        Cheats = {
            {"Win Game", [this] { Run("Match3Win"); }},
            {"Lose Game", [this] { Run("Match3Lose"); }},
            {"Add turns", [this] { Run("Match3AddMoves"); }},
        };
    }
};

// The level that comes next.
class ProgressCheaterModule : public CheaterModule {
    std::string Name() const override { return "Progress"; }
    bool IsActive() const override { return Tools::IsFarmScene(Scene()); }
    void OnSelect() override { Choose(saga->ProceedLevel()); }
    void Activate() override {
        Cheats = {{.OnDraw = [this] { DrawLevel(); }}};
    }
    void Choose(int level) {
        selectedLevel = level;
        selectedLevelStr = std::to_string(level);
    }
    void DrawLevel() {
        if (int step = StepRow(selectedLevelStr))
            Choose(std::clamp(selectedLevel + step, 1, levels->MaxProceedLevel() - 1));
        selectedLevel = Engine::ToNumber<int>(selectedLevelStr).value_or(selectedLevel);
        if (RowButton("Set level"))
            Run("SetProceedLevel " + std::to_string(selectedLevel));
    }
    int selectedLevel = 1;
    std::string selectedLevelStr = "1";
    Dependency<SagaInfo> saga{this};
    Dependency<LevelStarter> levels{this};
};

void LevelCheats(Injectables& module) {
    module.Record<Match3CheaterModule, CheaterModule>();
    module.Record<ProgressCheaterModule, CheaterModule>();
}

}
