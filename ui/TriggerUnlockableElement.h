#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"
#include "ui/elements/AlphaFadeElement.h"
#include "ui/UiTriggers.h"

namespace Bramblewick {

// Stays away until its trigger is ready; then the UiElement beside it shows itself.
class TriggerUnlockableElement : public BaseBehaviour {
public:
    COMPONENT(TriggerUnlockableElement, BaseBehaviour)
    REFLECT(triggerToUnlock)
protected:
    void OnAwake() override;

private:
    void CheckTrigger();
    std::string triggerToUnlock;
    Engine::Self<UiElement> uiElement{this};
    Offered<UiTriggers> triggerSystem{this};
};

}
