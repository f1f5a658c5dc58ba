#pragma once
#include "engine/base/Random.h"
#include "match3/model/Chip.h"

namespace Bramblewick::Match3 {

// Where new chips come from: the level's script while it has one, else a short queue for each spawner, in which no
// colour follows itself.
class ChipGenerator {
public:
    ChipGenerator(Engine::Random& random, std::vector<ChipType> colors, int spawners, ChipStack stack);
    BaseChip GetNextChip(int spawner);
    ChipType GetRandomChipType() { return random.Pick(colors); }
    const std::vector<ChipType>& GetAllowedChipTypes() const { return colors; }
    void OnFinalCascadeLaunched();  // all six colours from now on
private:
    ChipType Draw(ChipType before);
    Engine::Random& random;
    std::vector<ChipType> colors;
    std::vector<std::array<ChipType, 2>> queues;
    ChipStack stack;
};

}
