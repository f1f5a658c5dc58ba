#pragma once
#include "engine/input/Pointer.h"
#include "farm/objects/buildings/SlotInteractors.h"

namespace Bramblewick::Farm::MapObjects::Buildings {

// A feeder into which a tap throws hay. Left alone it is filled now and then, so that nobody goes hungry.
class Trough : public BaseBehaviour, public Engine::IPointerClick {
public:
    std::string food = "farm/slots/Hay";
    int room = 3;         // portions
    float patience = 40;  // seconds for which it stays empty
    void OnPointerClick(Engine::PointerEvent& event) override;
    COMPONENT(Trough, BaseBehaviour, Engine::IPointerClick)
    REFLECT(food, room, patience)
protected:
    void OnStart() override { StartRoutine(Fill()); }

private:
    Engine::Routine Fill();
    void Throw();
    Engine::Self<SlotInteractors::FeederSlotInteractor> feeder{this};
};

}
