#pragma once
#include "match3/flow/IMatch3Controller.h"
#include "match3/flow/LevelTutorials.h"
#include "tutorial/AnimatedTutorialController.h"
#include "tutorial/TutorialController.h"

namespace Bramblewick::Match3::View {
class MatchLevel;
}

namespace Bramblewick::Tutorial {

// Runs the lessons of a level: those of the saga, or the film of a live event's level. {"Match3TutorialController": {}}
// in the scene "Match".
class Match3TutorialController : public TutorialController {
public:
    FarmTutorialPanel* TutorialPanel() const override { return tutorialPanel.get(); }
    bool HaveTutorialsInProgress() const;
    void ShowAnimatedTutorial() { animated->ShowTutorial(); }
    COMPONENT(Match3TutorialController, TutorialController)

protected:
    void OnStart() override;

private:
    void TeachLevel();
    Reference<FarmTutorialPanel> tutorialPanel{this};
    Reference<TutorialBlockContainer> match3Tutorials{this, "Match3Tutorials"};
    Reference<Match3::View::MatchLevel> level{this};
    Engine::Dependency<Match3::IMatch3Controller> match3{this};
    Engine::Dependency<AnimatedTutorialController> animated{this};
};

// The same for who doesn't stand in the scene.
class Match3Tutorials : public Object, public LevelTutorials {
public:
    bool HaveTutorialsInProgress() const override { return controller && controller->HaveTutorialsInProgress(); }

private:
    Reference<Match3TutorialController> controller{this};
};

}
