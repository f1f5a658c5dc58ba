#pragma once
#include "economy/BankHandlers.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {

// Beside a button: a tap opens the bank.
class BankButton : public BaseBehaviour {
public:
    COMPONENT(BankButton, BaseBehaviour)
protected:
    void OnStart() override {
        button->onClick.Remove(this);
        button->onClick.Add(this, [this] { bank->ShowMiniBankWindow(0, {}); });
    }

private:
    Engine::Self<Engine::Button> button{this};
    Engine::Dependency<Bank::BankWindowHandler> bank{this};
};

}
