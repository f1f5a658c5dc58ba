#pragma once
#include "match3/mechanics/Level.h"

namespace Bramblewick::Match3 {

// A rule that looks at the board and decides what happens next. FieldController.h owns them and fixes their order.
struct FieldMechanic {
    explicit FieldMechanic(Level& l) : level(l), field(l.field) {}
    FieldMechanic(const FieldMechanic&) = delete;

protected:
    Level& level;
    Field& field;
};

}
