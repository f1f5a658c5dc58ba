#include "match3/mechanics/BonusChipMechanic.h"
#include "match3/mechanics/FieldModifications.h"
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick::Match3 {

using namespace FieldModifications;

void BonusChipMechanic::UpdateTimers() {
    if (bonusesBlocked)
        return;
    field.ForEach([&](Point p, Chip&, Cell& cell) {
        if (cell.LockedForWhile()) {
            cell.DecreaseLockTimer(1);
            level.Touch();
        }
        auto& chip = field.Chips[p];
        if (chip.BonusState != ChipBonusState::Waiting || !chip.IsBonus())
            return;
        if (chip.Timer > 0)
            level.Modify(DecrementTimer{p});
        else if (chip.IsAllowState() && cell.IsStopped())
            level.Modify(Activate{p});
    });
}

void BonusChipMechanic::DoubleTapActivate(Point p) {
    level.state.SetMoves(level.state.Moves() - 1);
    level.controller->NotifySwap(p, p);
    level.Modify(Activate{p});
}

}
