#pragma once
#include "match3/model/Field.h"
#include "match3/model/Goals.h"

namespace Bramblewick::Match3 {

// How many things on the board count for a goal once they are collected, those in closed boxes and honey pots, too.
int CountOnBoard(const Field& field, const GoalItem& goal);

}
