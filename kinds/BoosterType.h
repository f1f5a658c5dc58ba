#pragma once
#include "engine/base/Reflect.h"

namespace Bramblewick::Match3 {

// Every booster of the game. Names and numbers are stored and must not change.
enum class BoosterType : int {
    None = -1,
    Moves = 0,
    DeleteChip = 1,
    SwapChips = 2,
    ColorBomb = 3,
    PassiveLineBombs = 4,
    PassiveAOEBombs = 5,
    PassiveColorBombs = 6,
    EscalationLineBomb = 10,
    EscalationAOEBomb = 11,
    EscalationColorBomb = 12,
    Moves15 = 13,
    Moves50 = 14,
    PassiveSingleLineBomb = 15,
    PassiveSingleAOEBomb = 16,
    PassiveSingleColorBomb = 17,
    AnimalSheep = 100,
    AnimalHorse = 101,
    AnimalChicken = 102,
    AnimalPig = 103,
    AnimalCow = 104,
    AnimalParrot = 105,
    AnimalLemur = 106,
    AnimalDuckbill = 107,
    AnimalLizard = 108,
    AnimalTurtle = 109,
    ThreeLines = 4,
    ThreeBombs = 5,
    ThreeColorBombs = 6  // second names
};
ENUM(BoosterType, None, Moves, DeleteChip, SwapChips, ColorBomb, PassiveLineBombs, PassiveAOEBombs, PassiveColorBombs,
    EscalationLineBomb, EscalationAOEBomb, EscalationColorBomb, Moves15, Moves50, PassiveSingleLineBomb,
    PassiveSingleAOEBomb, PassiveSingleColorBomb, AnimalSheep, AnimalHorse, AnimalChicken, AnimalPig, AnimalCow,
    AnimalParrot, AnimalLemur, AnimalDuckbill, AnimalLizard, AnimalTurtle, ThreeLines, ThreeBombs, ThreeColorBombs)

constexpr bool IsAnimalBooster(BoosterType t) { return int(t) >= 100 && int(t) <= 109; }

}
