#include "events/AnimatedTutorialWindow.h"
#include "events/EventEnterPanel.h"
#include "events/EventHud.h"
#include "events/EventsControllerImplementation.h"
#include "events/EventSigns.h"
#include "events/EventTutorialController.h"
#include "events/StoreroomController.h"
#include "events/StoreroomWindow.h"

namespace Bramblewick {

void EventsModule(Injectables& module) {
    using namespace Events;
    module.SingletonAsset<EventsNotificationsSettings>("EventsNotificationsSettings");
    module.SingletonAsset<StoreroomSettings>("GameDesign/StoreroomSettings");
    module.SceneSingletonAsset<Tutorial::TutorialBlockContainer>(
        "GameDesign/AdventureTutorials", {}, "AdventureTutorials");
    module.Singleton<StoreroomController, GameEvent, StoreroomCheater>("StoreroomEvent");
    module.Singleton<EventsControllerImplementation, EventsController>();
    module.SceneObject<EventMarqueeBehaviour, EventMarquee>();
    module.Component<EventWindow, NoActiveEventWindow, StoreroomWindow, StoreroomWindowStageBehaviour,
        AnimatedTutorialWindow>();
    module.Component<EventEnterPanel, StoreroomPanelBehaviour, EventExitButton, AdventureLiveIndicator,
        EventAirshipBehaviour, EventMarqueeBehaviour, EventTutorialController>();
}

}
