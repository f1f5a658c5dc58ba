#pragma once
#include "farm/view/FarmAI.h"

namespace Bramblewick::Farm {

namespace MapObjects::Buildings::SlotInteractors {
class SlotInteractor;
}

// Lets animals use what stands beside their houses: one after the other goes to a trough, a tub or a bush that is free,
// stays for a while and leaves. Whoever needs the animal meanwhile frees the place.
class SlotVisits : public BaseBehaviour {
public:
    using SlotInteractor = MapObjects::Buildings::SlotInteractors::SlotInteractor;
    using AnimalView = MapObjects::Animals::AnimalView;
    void Invite();  // one animal of each land at most
    Engine::Routine Visit(Engine::Ptr<SlotInteractor> slot, Engine::Ptr<AnimalView> animal);
    COMPONENT(SlotVisits, BaseBehaviour)
    REFLECT(Delay)
protected:
    void OnStart() override { StartRoutine(Process()); }

private:
    Engine::Routine Process();
    Engine::Self<Strolling> farmView{this};
    FloatRange Delay{4, 9};  // seconds between two invitations
};

}
