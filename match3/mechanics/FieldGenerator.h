#pragma once
#include "match3/mechanics/FieldMechanic.h"
#include "match3/mechanics/PossibleMoves.h"

namespace Bramblewick::Match3 {

// The start board: colours for what the level leaves open, with no match yet and a move to begin with.
struct FieldGenerator : FieldMechanic {
    FieldGenerator(Level& level, const PossibleMoveCalculator& c) : FieldMechanic(level), calculator(c) {}
    void Process();

private:
    void Generate(const std::vector<BaseChip>& authored);
    void FillGroups();
    void FixMatches(const std::vector<BaseChip>& authored, const std::vector<MatchLine>& matches);
    const PossibleMoveCalculator& calculator;
};

}
