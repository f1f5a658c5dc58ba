#pragma once
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick::LevelBot {

using namespace Match3;

// What a player hopes for on the board at rest: how much it helps the goals when a match or a blast touches a cell.
class Wishes {
public:
    void Look(const Level& level);
    float ValueOf(const PossibleMoveData& move) const;  // never negative
private:
    void LookAtDropItem(Point p);
    void LookAtWaysOut();
    float ValueOfBonus(Point at, BaseChip bonus) const;
    float Touched(Point p) const { return hit.Contains(p) ? hit[p] : 0; }

    const Field* field = nullptr;
    GridField<float> hit;     // the cell itself is matched or blasted
    GridField<float> beside;  // something matches next to it
    GridField<int> aside;     // steps to the side that a toy needs from there until it sinks to an exit; empty: no toys
    bool anyBeside = false;
};

}
