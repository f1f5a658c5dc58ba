#pragma once
#include "economy/SagaModificator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// On any button: a tap leads to the saga's next level.
class SimpleMatch3Button : public BaseBehaviour {
public:
    Event<> OnClick;
    COMPONENT(SimpleMatch3Button, BaseBehaviour)
protected:
    void OnAwake() override {
        button->onClick.Add(this, [this] {
            saga->StartProceedLevel(true);
            OnClick();
        });
    }

private:
    Dependency<SagaModificator> saga{this};
    Engine::Self<Engine::Button> button{this};
};

}
