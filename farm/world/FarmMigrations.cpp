#include "farm/world/FarmController.h"

// The farm's controller: what migrations of other rooms' saves ask of it.
namespace Bramblewick::Farm {

std::vector<AnimalMigrationInfo> FarmController::AnimalsWithout(
    const std::function<bool(const Info::AnimalInfo&)>& leftOut) const {
    std::vector<AnimalMigrationInfo> all;
    for (auto& animal : Current().animals) {
        if (Info::IsEventAnimal(animal.Type) || leftOut(animal))
            continue;
        auto* entry = shopSettings->GetAnimalShopData(animal.Type);
        all.push_back({animal.Type, entry ? entry->Cost : 0, animal.Level});
    }
    std::ranges::stable_sort(all, {}, &AnimalMigrationInfo::level);
    return all;
}

std::vector<AnimalMigrationInfo> FarmController::GetAnimals(const std::vector<Info::AnimalType>& without) const {
    return AnimalsWithout([&](auto& animal) { return std::ranges::find(without, animal.Type) != without.end(); });
}

std::vector<AnimalMigrationInfo> FarmController::GetAnimals(const std::vector<Info::AnimalArchetype>& without) const {
    return AnimalsWithout(
        [&](auto& animal) { return std::ranges::find(without, Info::GetArchetype(animal.Type)) != without.end(); });
}

std::vector<AreaMigrationInfo> FarmController::GetUnlockedAreas() const {
    std::vector<AreaMigrationInfo> areas;
    for (auto& name : UnlockedAreas()) {
        auto& area = settings->GetFarmArea(name);
        areas.push_back({area.Name, area.UnlockPrice});
    }
    return areas;
}

int FarmController::CountAnimalsWithoutDogs() {
    auto stored = Stored();
    if (!stored)
        return 0;
    auto& animals = stored->farms[stored->currentFarm].animals;
    return int(std::ranges::count_if(
        animals, [](auto& animal) { return Info::GetArchetype(animal.Type) != Info::AnimalArchetype::Dog; }));
}

}
