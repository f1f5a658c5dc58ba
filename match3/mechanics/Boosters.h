#pragma once
#include "match3/mechanics/Level.h"

// What boosters do to the board. Who owns them, and what they cost, is decided elsewhere.
namespace Bramblewick::Match3 {

namespace FieldModifications {

// The shovel: all that is on this cell goes, in one stroke.
struct ApplyBoosterDeleteChip {
    Point position;
    Delays delays{};
    void Modify(Level&);
};
// A chip becomes a bomb, which comes flying.
struct CreatePassiveBooster {
    Point boosterPosition;
    BaseChip newChip;
    BoosterType booster = BoosterType::None;
    Delays delays{};
    void Modify(Level&);
};

}

namespace BoosterRules {

bool CanDeleteChip(const Field& field, Point position);
bool CanSwapChips(const Field& field, Point from, Point to);  // they need not match, nor stand side by side

// A bomb of a booster that puts some on the board, those for lines upright or lying; nothing for the others.
std::optional<BaseChip> BombOf(BoosterType type, bool upright = false);
// Chips that may become bombs, in random order; with few of them also empty cells and moving boxes.
std::vector<Point> FindPoints(Field& field, int count, Engine::Random& random);
int MovesOf(BoosterType type);  // that it adds; 0: none

}

}
