#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

struct TriggerMechanic : FieldMechanic {  // bombs that count moves
    using FieldMechanic::FieldMechanic;
    void NotifySwap();
    void PutOff(int moves);  // so many were bought or given: none of them is lost to a clock
    void Process();
};

}
