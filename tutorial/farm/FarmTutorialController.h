#pragma once
#include "framework/core/Reference.h"
#include "tutorial/TutorialController.h"

namespace Bramblewick {
namespace SceneLoading {
class SceneLoader;
}
namespace Farm {
class MyFarmLoader;
}
}

namespace Bramblewick::Tutorial {

// Runs the lessons at home: those that assets/resources/GameDesign/FarmTutorials.json names.
class FarmTutorialController : public TutorialController {
public:
    FarmTutorialPanel* TutorialPanel() const override { return tutorialPanel.get(); }
    COMPONENT(FarmTutorialController, TutorialController)

protected:
    void OnAwake() override;
    void OnDestroy() override;

private:
    Reference<FarmTutorialPanel> tutorialPanel{this};
    Reference<TutorialBlockContainer> farmTutorials{this, "FarmTutorials"};
    Dependency<Farm::MyFarmLoader> loader{this, "MyFarm"};
    Dependency<SceneLoading::SceneLoader> scenes{this};
};

}
