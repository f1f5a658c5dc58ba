/*
 * Switches its object on or off by the state of one trigger, looked at on awaking and whenever
 * some trigger becomes ready.
 */
#include "ui/TriggerUnlockableElement.h"

namespace Bramblewick {

void TriggerUnlockableElement::OnAwake() {
    if (!triggerSystem)
        return;  // nothing is locked
    triggerSystem->TriggerReady.Add(this, [this](const std::string&) { CheckTrigger(); });
    CheckTrigger();
}

void TriggerUnlockableElement::CheckTrigger() {
    // A disposed trigger counts as unlocked, too.
    bool unlocked = triggerSystem->IsTriggerDisposed(triggerToUnlock) || triggerSystem->IsTriggerReady(triggerToUnlock);
    object().SetActive(unlocked);
    if (unlocked)
        uiElement->Show(false);
}

}
