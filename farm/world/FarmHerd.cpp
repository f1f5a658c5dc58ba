#include "farm/world/FarmHerd.h"
#include "framework/persistence/DataController.h"

namespace Bramblewick::Farm {

static GrownAnimals::Animal Describe(Info::AnimalType type) {
    return {Info::GetArchetype(type), Info::IsEventAnimal(type)};
}

void FarmHerd::OnInjected() {
    animals->OnAnimalUpgraded.Add(this, [this](Info::AnimalType type) {
        auto* upgraded = animals->LastUpgradedAnimal();
        if (upgraded && upgraded->IsFullyUpgraded())
            onGrown(Describe(type));
    });
}

std::vector<GrownAnimals::Animal> FarmHerd::GetGrown() const {
    std::vector<Animal> grown;
    for (auto* animal : animals->AllAnimals())
        if (animal->IsFullyUpgraded())
            grown.push_back(Describe(animal->Info().Type));
    return grown;
}

std::vector<GrownAnimals::Kind> FarmHerd::KindsOfActiveFarm() const {
    return Info::GetArchetypesByFarm(farm->ActiveFarm());
}

std::vector<GrownAnimals::Kind> FarmHerd::KindsRaisedInStoredFarm() const {
    std::vector<Kind> kinds;
    auto stored = storage->GetIfSound<Lodestar::DataContainer<Info::FarmAggregatorState>>("farm");
    if (!stored || !stored->state)
        return kinds;
    for (auto& animal : stored->state->farms[stored->state->currentFarm].animals) {
        auto kind = Info::GetArchetype(animal.Type);
        if (animal.Level > 1 && kind != Kind::Dog && std::ranges::find(kinds, kind) == kinds.end())
            kinds.push_back(kind);
    }
    return kinds;
}

}
