#include "match3/mechanics/SwapMechanic.h"
#include "match3/mechanics/FieldModifications.h"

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

}
