#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

struct TriggerMechanic : FieldMechanic {  // bombs that count moves
    using FieldMechanic::FieldMechanic;
    void NotifySwap();
    void Process();
};

}
