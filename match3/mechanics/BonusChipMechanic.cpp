#include "match3/mechanics/BonusChipMechanic.h"
#include "match3/mechanics/FieldModifications.h"
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick::Match3 {

using namespace FieldModifications;

bool BonusChipMechanic::UpdateTimers() {
    if (bonusesBlocked)
        return false;
    bool changed = false;
    field.ForEachAwake([&](Point p) {
        auto& cell = field.Cells[p];
        if (cell.LockedForWhile()) {
            field.Cells.Change(p).DecreaseLockTimer(1);
            changed |= !cell.LockedForWhile();
            level.Touch();
        }
        auto& chip = field.Chips[p];
        if (chip.BonusState != ChipBonusState::Waiting || !chip.IsBonus())
            return;
        if (chip.Timer > 0)
            level.Modify(DecrementTimer{p});
        else if (chip.IsAllowState() && cell.IsStopped()) {
            level.Modify(Activate{p});
            changed = true;
        }
    });
    return changed;
}

void BonusChipMechanic::DoubleTapActivate(Point p) {
    level.state.SetMoves(level.state.Moves() - 1);
    level.controller->NotifySwap(p, p);
    level.Modify(Activate{p});
}

}
