#pragma once
#include "kinds/AnimalArchetype.h"
#include "kinds/BoosterType.h"

namespace Bramblewick::Match3 {

// The booster of one kind of animal; None for dogs and for several kinds at once.
constexpr BoosterType ToBoosterType(Farm::Info::AnimalArchetype kind) {
    using enum Farm::Info::AnimalArchetype;
    switch (kind) {
    case Sheep: return BoosterType::AnimalSheep;
    case Horse: return BoosterType::AnimalHorse;
    case Chicken: return BoosterType::AnimalChicken;
    case Pig: return BoosterType::AnimalPig;
    case Cow: return BoosterType::AnimalCow;
    case Parrot: return BoosterType::AnimalParrot;
    case Lemur: return BoosterType::AnimalLemur;
    case Duckbill: return BoosterType::AnimalDuckbill;
    case Lizard: return BoosterType::AnimalLizard;
    case Turtle: return BoosterType::AnimalTurtle;
    default: return BoosterType::None;
    }
}

}
