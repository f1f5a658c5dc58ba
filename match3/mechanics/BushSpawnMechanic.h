#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

// Bushes grow after a move that has destroyed none.
struct BushSpawnMechanic : FieldMechanic {
    BushSpawnMechanic(Level& level, BlockerType type);
    void OnSwap();
    void Process();

private:
    std::vector<Point> Bushes() const;
    BlockerType type;
    bool hasBush, search = false;
    int lastApplyMove = 0;
    std::vector<Point> bushPlates;
};

}
