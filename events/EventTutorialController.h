#pragma once
#include "events/GameEvent.h"
#include "framework/core/Reference.h"
#include "tutorial/TutorialController.h"

namespace Bramblewick::Events {

// Runs the lessons of an event's own scene: those of GameDesign/AdventureTutorials.json. Other events have none.
class EventTutorialController : public Tutorial::TutorialController {
public:
    COMPONENT(EventTutorialController, Tutorial::TutorialController)
    REFLECT(eventName)
protected:
    void OnStart() override {
        if (eventName == EventName::Adventure)
            Activate(adventureTutorials->GetTutorialBlocks());
    }

private:
    EventName eventName{};
    Reference<Tutorial::TutorialBlockContainer> adventureTutorials{this, "AdventureTutorials"};
};

}
