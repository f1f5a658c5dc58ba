/*
 * Passes each showing of the entry panel on to the trigger system.
 */
#include "events/adventure/ui/GoToAdventurePanel.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Events {

void GoToAdventurePanelBehaviour::OnShown() {
    triggers->NotifyEventHappened(Triggers::TriggerEvents::event_panel_shown);
}

}
