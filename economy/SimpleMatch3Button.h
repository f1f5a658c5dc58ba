#pragma once
#include "economy/SagaModificator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// Beside a Button: leads into the next level of the saga, through its start window. Not placed yet.
class SimpleMatch3Button : public BaseBehaviour {
public:
    Engine::Event<> OnClick;
    COMPONENT(SimpleMatch3Button, BaseBehaviour)
protected:
    void OnAwake() override {
        button->onClick.Clear();
        button->onClick.Add(this, [this] {
            saga->StartProceedLevel(true);
            OnClick();
        });
    }

private:
    Engine::Self<Engine::Button> button{this};
    Engine::Dependency<SagaModificator> saga{this};
};

}
