#pragma once
#include "engine/anim/Animator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"
#include "match3/model/Goals.h"

namespace Bramblewick::Match3 {
class IMatch3Controller;
}

namespace Bramblewick::Match3::View {

class ExtraGoalSettings;

// One goal in a window: what is wanted, or how much of it is there.
class GoalUIView : public BaseBehaviour {
public:
    COMPONENT(GoalUIView, BaseBehaviour)
    REFLECT(icon, counter, doneMark)
    Engine::Link<Engine::Image> icon{this};
    Engine::Link<Engine::Text> counter{this};
    Engine::Link<Engine::SceneObject> doneMark{this};  // perhaps none
};

// The level's goals side by side, one in each GoalUIView below it; those without a goal are hidden.
class GoalRow : public BaseBehaviour {
public:
    void ShowTargets(const std::vector<LevelGoal>& goals);
    void ShowProgress(const std::vector<LevelGoal>& goals);  // what is missing in red, what is reached with a tick
    COMPONENT(GoalRow, BaseBehaviour)
private:
    template <class Fill> void Show(const std::vector<LevelGoal>& goals, Fill fill);
    Reference<ExtraGoalSettings> settings{this};
    Engine::Dependency<IMatch3Controller> match3{this};
};

}
