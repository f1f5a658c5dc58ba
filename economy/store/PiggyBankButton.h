#pragma once
#include "economy/store/PiggyBankInfo.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::PiggyBank {

// On the home screen, as long as there is a piggy bank to fill.
class PiggyBankButton : public BaseBehaviour {
public:
    COMPONENT(PiggyBankButton, BaseBehaviour)
    REFLECT(root, progressObject, progressBar, progressText, timerObject, timerText)
protected:
    void OnStart() override;

private:
    void UpdateState();
    Engine::Routine ShowTimer();

    Engine::Dependency<PiggyBankButtonInfo> piggyBank{this};
    Engine::Link<Engine::SceneObject> root{this};  // what is hidden: this component stands above it
    Engine::Link<Engine::SceneObject> progressObject{this}, timerObject{this};
    Engine::Link<Engine::Image> progressBar{this};
    Engine::Link<Engine::Text> progressText{this}, timerText{this};
};

}
