#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

struct TeleportMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    void Process();
};

}
