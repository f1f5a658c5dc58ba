#pragma once
#include "match3/mechanics/FieldMechanic.h"
#include "match3/mechanics/PossibleMoves.h"

namespace Bramblewick::Match3 {

enum class ShuffleResult : std::int8_t { None, Success, Failure, NoMoves, NoChips };

struct ShuffleMechanic : FieldMechanic {
    ShuffleMechanic(Level& level, const PossibleMoveCalculator& c) : FieldMechanic(level), calculator(c) {}
    ShuffleResult DoProcess();

private:
    const PossibleMoveCalculator& calculator;
};

}
