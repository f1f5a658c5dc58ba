#include "match3/view/windows/GoalRow.h"
#include "match3/flow/IMatch3Controller.h"
#include "match3/mechanics/Match3Loader.h"
#include "match3/view/hud/HudSettings.h"

namespace Bramblewick::Match3::View {

template <class Fill> void GoalRow::Show(const std::vector<LevelGoal>& goals, Fill fill) {
    auto level = match3->StartedLevel();
    auto* stage = level ? level->CurrentStage() : nullptr;
    std::size_t i = 0;
    for (auto* view : object().GetComponentsInChildren<GoalUIView>(true)) {
        bool used = i < goals.size();
        view->object().SetActive(used);
        if (!used)
            continue;
        auto& goal = goals[i++];
        view->icon->sprite =
            stage ? settings->GetGoalIcon(goal.Item(), *stage) : settings->GetGoalIcon(goal.Item(), nullptr);
        bool done = fill(goal, *view->counter);
        view->counter->object().SetActive(!done);
        if (view->doneMark)
            view->doneMark->SetActive(done);
    }
}

void GoalRow::ShowTargets(const std::vector<LevelGoal>& goals) {
    Show(goals, [](const LevelGoal& goal, Engine::Text& text) {
        text.SetText(std::to_string(goal.Target()));
        return false;
    });
}

void GoalRow::ShowProgress(const std::vector<LevelGoal>& goals) {
    Show(goals, [](const LevelGoal& goal, Engine::Text& text) {
        text.SetMarked("<color=#ff0000>" + std::to_string(goal.Done()) + "</color>/" + std::to_string(goal.Target()));
        return goal.Achieved();
    });
}

}
