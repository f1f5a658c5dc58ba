#pragma once
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

// A window with a price. It may open under a finger that means what stood there before, and sells half a second after
// it stands. Where one main button has the price, that comes last: once the finger has rested for half a second.
class SellingWindow : public WindowBehaviour {
public:
    bool TakesBuyers() const { return takesBuyers; }
    COMPONENT(SellingWindow, WindowBehaviour)
protected:
    void OnEnable() override;  // each time that it comes
    void OnUpdate() override;

private:
    virtual Engine::Button* PriceButton() const { return nullptr; }  // none: the prices stand in a list
    double restsSince = 0;
    bool takesBuyers = false;
};

}
