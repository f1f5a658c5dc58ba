#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick::Farm::Info {

// Kinds of animals; data may name several at once.
enum class AnimalArchetype : std::int32_t {
    None = 0,
    Sheep = 1,
    Horse = 2,
    Chicken = 4,
    Pig = 8,
    Cow = 16,
    Parrot = 32,
    Lemur = 64,
    Duckbill = 128,
    Lizard = 256,
    Turtle = 512,
    Dog = 4096
};
FLAGS(AnimalArchetype, None, Sheep, Horse, Chicken, Pig, Cow, Parrot, Lemur, Duckbill, Lizard, Turtle, Dog)

}
