#pragma once
#include "match3/model/Chip.h"

namespace Bramblewick::Match3 {

class Field;

// Matched positions, or a move: the first point's chip is swapped with SwapToPosition.
struct MatchLine {
    std::vector<Point> Points;
    Point SwapToPosition;
    bool IsSquare = false;  // two by two, not a straight line
    Point SwapFromPosition() const { return Points[0]; }
    ChipMove Swap() const { return {SwapFromPosition(), SwapToPosition}; }
    bool Contains(Point p) const { return std::find(Points.begin(), Points.end(), p) != Points.end(); }
    bool IsEmpty() const { return Points.empty(); }
};

// Lines of three or more, horizontal ones first, then vertical ones, then squares that don't overlap each other.
// A crossing is its two lines. The list is filled anew, in the memory that it has.
void FindAllMatches(const Field& field, std::vector<MatchLine>& matches);

}
