#include "events/EventTutorialController.h"

namespace Bramblewick::Events {

void EventTutorialController::OnStart() {
    scenes->OnBeforeSceneLoaded.Add(this, [this](const std::string&) { End(false); });
    if (eventName == EventName::Adventure)
        Activate(adventureTutorials->GetTutorialBlocks());
}

void EventTutorialController::OnDestroy() {
    scenes->OnBeforeSceneLoaded.Remove(this);
    TutorialController::OnDestroy();
}

}
