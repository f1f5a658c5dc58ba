#pragma once
#include "events/GameEvent.h"
#include "framework/core/Reference.h"
#include "framework/core/SceneLoader.h"
#include "tutorial/TutorialController.h"

namespace Bramblewick::Events {

// Runs the lessons of an event's own scene: those of GameDesign/AdventureTutorials.json. Other events have none.
class EventTutorialController : public Tutorial::TutorialController {
public:
    Tutorial::FarmTutorialPanel* TutorialPanel() const override { return panel.get(); }
    COMPONENT(EventTutorialController, Tutorial::TutorialController)
    REFLECT(eventName)
protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    EventName eventName{};
    Reference<Tutorial::TutorialBlockContainer> adventureTutorials{this, "AdventureTutorials"};
    Reference<Tutorial::FarmTutorialPanel> panel{this};
    Engine::Dependency<SceneLoader> scenes{this};
};

}
