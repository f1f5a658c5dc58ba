#include "match3/mechanics/FieldMechanics.h"
#include "match3/mechanics/FieldModifications.h"
#include "match3/mechanics/Match3GameController.h"

namespace Bramblewick::Match3 {

using namespace FieldModifications;

bool SwapMechanic::CanSwapPositions(const Field& field, Point from, Point to) {
    return field.Contains(from) && field.Contains(to) && !field.HasObstaclesOnWay(from, to) &&
        field.Cells[from].IsFallAllowed() && field.Cells[to].IsFallAllowed() && field.Chips[from].IsAllowState() &&
        field.Chips[to].IsAllowState();
}

void SwapMechanic::Process(Point from, Point to) {
    if (from == to || !CanSwapPositions(field, from, to))
        return;
    if (field.IsNullChip(from))
        std::swap(from, to);  // a hint may name the free place first
    if (field.IsNullChip(from))
        return;
    bool targetIsEmpty = field.IsNullChip(to);
    if (field.IsMoveGivesBonusCombination(from, to))
        level.Modify(CreateCombination{from, to});
    else if (field.IsMoveActivatesBonus(from, to))
        level.Modify(ActivateBonusSwap{from, to, targetIsEmpty});
    else if (IsMoveGivesMatch(from, to))
        level.Modify(Swap{from, to, targetIsEmpty});
    else
        level.Modify(WrongSwap{from, to, targetIsEmpty});
}

bool SwapMechanic::IsMoveGivesMatch(Point from, Point to) {
    field.SwapChips(from, to);  // only to look
    FindAllMatches(field, matches);
    field.SwapChips(from, to);
    for (auto& m : matches)
        if (m.Contains(from) || m.Contains(to))
            return true;
    return false;
}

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

// ---- Counting ----

void CascadeCounter::Process() {
    if (active)
        field.ForEach([&](Point, Chip& c, Cell& cell) {
            if (c.State == ChipState::Dismiss && !c.HasMark(ChipMark::Counted) && cell.IsFieldish()) {
                c.AddMark(ChipMark::Counted);
                ++destroyed;
            }
        });
}

CascadeSize CascadeCounter::GetCascadeSize(int count) const {
    if (count < 1)
        return CascadeSize::Empty;
    if (count >= level.settings.hugeCascadeSize)
        return CascadeSize::Large;
    return count < level.settings.averageCascadeSize ? CascadeSize::Small : CascadeSize::Medium;
}

}
