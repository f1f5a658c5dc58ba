#pragma once
#include "match3/mechanics/FieldMechanic.h"

namespace Bramblewick::Match3 {

// A wind that blows the row or column of a swap one cell on.
struct WindMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    void NotifySwap(Point from, Point to);
    void Process();

private:
    void ShiftChips();
    void LockInput(bool lock);
    enum class WindState : std::int8_t { Idle, Timer, Shifting } state = WindState::Idle;
    Point from, to;
    int timer = 0;
};

}
