#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

// Lilies that carry chips along a road after each move.
struct RoadMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    void NotifySwap() {
        if (!field.Roads.empty())
            ++swapsCount;
    }
    void Process();

private:
    void LockInput(bool lock);
    int swapsCount = 0, timer = 0;
    bool timing = false;
};

}
