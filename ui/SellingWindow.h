#pragma once
#include "engine/scene/World.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick {

// A window with a price that may open by itself, under a finger that means what stood there before.
class SellingWindow : public WindowBehaviour {
public:
    void Showed() override {
        WindowBehaviour::Showed();
        shownAt = world().scheduler.RealNow();
    }
    bool TakesBuyers() const { return world().scheduler.RealNow() > shownAt + 0.5; }
    COMPONENT(SellingWindow, WindowBehaviour)

private:
    double shownAt = 0;
};

}
