#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

struct BlockerRecoverMechanic : FieldMechanic {  // a lily that was hit once heals
    using FieldMechanic::FieldMechanic;
    void Process();
};

}
