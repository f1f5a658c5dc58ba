#include "farm/view/FarmAI.h"
#include "engine/nav/PathFinding.h"
#include "farm/objects/animals/AnimalView.h"

namespace Bramblewick::Farm {

bool FarmAI::CouldMoveToRandomPosition() const { return RandomMoveThreshold >= RandomMoveLimit.Random(world().random); }

void FarmAI::DefaultProcessAI() {
    for (auto* animal : farmView->GetAvailableToMovingAnimals())
        if (!animal->IsMovementWasStarted() && CouldMoveToRandomPosition())
            animal->MoveToRandomPosition();
}

Routine FarmAI::Process() {
    auto& paths = PathFinding::Of(*this);
    while (true)
        if (farmView->IsLoaded() && paths.IsActive() && !paths.IsAnyUpdateQueued() && !paths.IsScanning()) {
            DefaultProcessAI();
            co_await Seconds{Delay.Random(world().random)};
        } else
            co_await NextFrame{};
}

}
