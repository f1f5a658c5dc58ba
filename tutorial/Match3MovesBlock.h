#pragma once
#include "tutorial/TutorialBlock.h"

namespace Bramblewick::Tutorial {

// Shows the number of moves that are left, once.
class Match3MovesBlock : public TutorialBlock {
protected:
    void InitImpl() override { CheckIfActive(BlockId = "tutorial_match3_moves"); }
    void CheckTriggersImpl() override;

private:
    void ShowMoves();
};

}
