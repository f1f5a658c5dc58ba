#pragma once
#include "engine/base/Event.h"
#include "farm/world/Wish.h"
#include <any>

namespace Bramblewick::Interactions {

// One way to care for an animal with the finger: food to throw, a brush to draw over the coat, a ball to catch. A
// component on the object that the wish puts into the close-up's panel.
class InteractionIcon {
public:
    Engine::Event<> Thrown;  // it is on its way to the animal, for which a stroke begins later
    Engine::Event<const std::any&> InteractionStarted;  // a stroke; its data goes to the animal's behaviour
    Engine::Event<float> InteractionProgress;           // 0 to 1 over all strokes
    Engine::Event<bool> InteractionEnded;               // true: the work is complete
    Engine::Event<> PointerUp, PointerDown;

    Farm::MapObjects::Animals::AnimalView* Owner = nullptr;  // set before Activate
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;                 // also in the middle of a stroke
    virtual void OnTap() = 0;                      // beside the icon, anywhere on the panel
    virtual bool IsDone() const { return false; }  // the last stroke is made; its end is still to be seen

protected:
    ~InteractionIcon() = default;
};

}
