/*
 * Sorts animal types into kinds by arithmetic on their numbers and one table that regular and
 * event animals share. The table's order must match the numbering of both groups. GetSubTypesCount
 * asks GetArchetype about each value of the enum, so the two cannot disagree.
 */
#include "farm/world/Vocabulary.h"
#include <stdexcept>

namespace Bramblewick::Farm::Info {

bool IsEventAnimal(AnimalType type) { return type >= AnimalType::Sheep_Event && type <= AnimalType::Turtle_Event; }

AnimalArchetype GetArchetype(AnimalType type) {
    using enum AnimalArchetype;
    // In the order of the types: ten numbers for each kind.
    static constexpr AnimalArchetype kinds[] = {
        Sheep, Horse, Chicken, Pig, Cow, Parrot, Lemur, Duckbill, Lizard, Turtle};
    if (type == AnimalType::Dog_Big || type == AnimalType::Dog_Small)
        return Dog;
    // Event animals have one number for each kind, so the distance from the first is the index.
    if (IsEventAnimal(type))
        return kinds[int(type) - int(AnimalType::Sheep_Event)];
    // 34 has a name and gives 34 / 10 = 3, Pig; 35 has none and gives None. The limit of 100 keeps
    // the index within the ten kinds.
    const int number = int(type);
    const bool exists = !Engine::TypeOf<AnimalType>().NameOfValue(number).empty();
    return exists && number > 0 && number < 100 ? kinds[number / 10] : None;
}

int GetSubTypesCount(AnimalArchetype kind) {
    // The comparison is the count: 1 for Dog, 0 for None.
    if (kind == AnimalArchetype::None || kind == AnimalArchetype::Dog)
        return kind == AnimalArchetype::Dog;
    return int(std::ranges::count_if(Engine::TypeOf<AnimalType>().values, [kind](std::int64_t number) {
        auto type = AnimalType(number);
        return GetArchetype(type) == kind && !IsEventAnimal(type);
    }));
}

std::vector<AnimalArchetype> GetArchetypesByFarm(FarmId farmId) {
    using enum AnimalArchetype;
    switch (farmId) {
    case FarmId::Farm: return {Sheep, Pig, Cow, Chicken, Horse};
    case FarmId::TropicalFarm: return {Duckbill, Lemur, Turtle, Parrot, Lizard};
    default: throw std::out_of_range("farmId: there are no animals of " + Engine::ToText(farmId));
    }
}

}
