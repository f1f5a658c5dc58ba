/*
 * Checks the lookup from number to kind where it could slip: at the ends of a kind's ten numbers,
 * at numbers without a name, at the dogs and at both ends of the event animals.
 */
#include "farm/world/Vocabulary.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm::Info {
namespace {

TEST(Vocabulary, KnowsEachAnimalsKind) {
    for (auto [type, kind] : {std::pair{1, AnimalArchetype::Sheep}, {5, AnimalArchetype::Sheep},
             {7, AnimalArchetype::None}, {10, AnimalArchetype::Horse}, {34, AnimalArchetype::Pig},
             {35, AnimalArchetype::None}, {94, AnimalArchetype::Turtle}, {1000, AnimalArchetype::None},
             {1001, AnimalArchetype::None}, {1003, AnimalArchetype::Dog}, {1010, AnimalArchetype::Sheep},
             {1019, AnimalArchetype::Turtle}, {1020, AnimalArchetype::None}, {-1, AnimalArchetype::None}})
        EXPECT_EQ(GetArchetype(AnimalType(type)), kind) << type;
    // The neighbours just outside the event range, below and above.
    EXPECT_FALSE(IsEventAnimal(AnimalType(1009)));
    EXPECT_FALSE(IsEventAnimal(AnimalType(1020)));
    EXPECT_THROW(GetArchetypesByFarm(FarmId::ThirdFarm), std::out_of_range);
}

}
}
