#pragma once
#include "kinds/AnimalArchetype.h"
#include "kinds/AnimalType.h"
#include <vector>

// What the farm's saves and tables name: rename none, remove none.
namespace Bramblewick::Farm {

// The farm's name is also that of its scene and the key of its record.
enum class FarmId : std::int32_t { None = -1, Farm, TropicalFarm, ThirdFarm, FourthFarm, FifthFarm };
ENUM(FarmId, None, Farm, TropicalFarm, ThirdFarm, FourthFarm, FifthFarm)

enum class AccessoryKeys : std::int32_t { A, B, C, D, E };  // what each kind of animal can wear, drawn by lot once
ENUM(AccessoryKeys, A, B, C, D, E)

namespace Info {

// An animal that is ignored takes no place on the farm and opens no land: the dogs, and guests of old saves.
enum class AnimalPlacementType : std::int32_t { Default, IgnoredByCounter };
ENUM(AnimalPlacementType, Default, IgnoredByCounter)
constexpr bool CanBeCounted(AnimalPlacementType placement) { return placement == AnimalPlacementType::Default; }
constexpr bool IsIgnoredByCounter(AnimalPlacementType p) { return p == AnimalPlacementType::IgnoredByCounter; }

AnimalArchetype GetArchetype(AnimalType type);  // Dog only for Dog_Big and Dog_Small
bool IsEventAnimal(AnimalType type);
int GetSubTypesCount(AnimalArchetype kind);                       // how many colours it comes in
std::vector<AnimalArchetype> GetArchetypesByFarm(FarmId farmId);  // throws for a farm without animals of its own
constexpr bool Has(AnimalArchetype flags, AnimalArchetype other) { return int(flags) & int(other); }
constexpr AnimalArchetype Add(AnimalArchetype flags, AnimalArchetype other) {
    return AnimalArchetype(int(flags) | int(other));
}
constexpr AnimalArchetype Remove(AnimalArchetype flags, AnimalArchetype other) {
    return AnimalArchetype(int(flags) & ~int(other));
}

}
}
