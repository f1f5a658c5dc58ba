#include "match3/mechanics/FallMechanic.h"
#include "match3/mechanics/FieldModifications.h"

namespace Bramblewick::Match3 {

bool FallMechanic::IterateFalling() {
    // The places that a chip may come to, one bit for each column, with a rim around. Where all falls down, only chips
    // above them are asked.
    unsigned open[maxFieldSide + 1]{};
    unsigned any = hasGrass;
    field.ForEach([&](Point p, const Chip& c, const Cell& cell) {
        if (!c.Exists() && c.IsStop() && cell.IsFallAllowed())
            any |= open[p.x] |= 2u << p.y;
    });
    if (!any)
        return false;

    bool again = false, onlyAbove = allDown && !hasGrass;
    for (int x = field.SizeX(); x-- > 0;) {
        for (int y = field.SizeY(); y-- > 0;) {
            if (onlyAbove && !(open[x + 1] & (7u << y))) {
                if (!(open[x + 1] & ((1u << y) - 1)))
                    break;  // nor further left
                continue;
            }
            Point p{x, y};
            auto& chip = field.Chips[p];
            auto& cell = field.Cells[p];
            if (!chip.CanFall() || cell.IsHole || !cell.IsStopped() || !IsFallable(cell.Blocker.Type()) ||
                cell.HasContainer() || cell.GravityLocked())
                continue;
            Point next = FindNextPosition(p, chip);
            if (next == p)
                continue;
            // Chips are asked from the bottom up, so where all falls down, whoever is behind has yet to come.
            again |= hasGrass || !allDown || next != p + Point{1, 0};
            level.input.DropSelection(p);
            level.Modify(FieldModifications::Fall{p, next});
            open[next.x] &= ~(2u << next.y);
            if (cell.IsFallAllowed())
                open[x] |= 2u << y;
        }
    }
    return again;
}

Point FallMechanic::FindNextPosition(Point p, const Chip& chip) const {
    Point to = p.NextPoint(field.Cells[p].Direction);
    if (to != p && CheckFallAbility(to) && !field.HasObstaclesOnWay(p, to))
        return to;
    if (chip.State == ChipState::FallEnd && WouldFallForward(p))
        return p;  // waits for its straight way
    auto d = field.Cells[p].Direction;
    Point left = p.DiagonalPoint(d, -1), right = p.DiagonalPoint(d, 1);
    bool canLeft = CanFallDiagonally(p, left), canRight = CanFallDiagonally(p, right);
    if (canLeft && canRight)
        return level.random.Coin() ? left : right;
    return canLeft ? left : canRight ? right : p;
}

// Grass lets a chip in only when it can go on.
bool FallMechanic::CheckFallAbility(Point to) const {
    if (!field.Contains(to))
        return false;
    auto& cell = field.Cells[to];
    if (!IsNeededFallCheck(cell.Blocker.Type()))
        return field.CanFallTo(to);
    Point feeder = to.LastPoint(cell.Direction), beyond = to.NextPoint(cell.Direction);
    return field.Contains(feeder) && field.Contains(beyond) && field.Chips[feeder].CanFall() &&
        field.CanFallTo(beyond) && !field.Chips[to].Exists();
}

bool FallMechanic::WouldFallForward(Point p) const {
    // As many steps as there are cells: a ring of gravity ends there.
    for (int steps = field.SizeX() * field.SizeY(); steps-- > 0 && field.Contains(p);) {
        Point to = p.NextPoint(field.Cells[p].Direction);
        if (to == p || !CheckFallAbility(to) || field.HasObstaclesOnWay(p, to))
            return false;
        if (!field.HasTeleport(to) && field.CanFallTo(to))
            return true;
        p = to;
    }
    return false;
}

bool FallMechanic::WouldFallDiagonally(Point p) const {
    auto d = field.Cells[p].Direction;
    return CanFallDiagonally(p, p.DiagonalPoint(d, -1)) || CanFallDiagonally(p, p.DiagonalPoint(d, 1));
}

bool FallMechanic::CanFallDiagonally(Point from, Point to) const {
    if (to == from || to == field.Chips[from].SlidFrom || field.Chips[from].Detours >= Chip::maxDetours ||
        !field.CanFallTo(to) || IsFallingFromTop(from, to))
        return false;
    Point a{from.x, to.y}, b{to.x, from.y};
    return !field.HasObstaclesOnWay({from, a, to}) || !field.HasObstaclesOnWay({from, b, to});
}

// Whether something will come straight down into the place: a chip, or a new one from a spawner. `origin` counts as
// left.
bool FallMechanic::IsFallingFromTop(Point origin, Point to) const {
    Point current = to, last = current.LastPoint(field.Cells[current].Direction);
    for (int steps = std::max(field.SizeX(), field.SizeY()); steps-- > 0;) {
        if (last != origin && (!field.CanFallTo(last) || field.HasObstaclesOnWay(current, last))) {
            if (field.Contains(last)) {
                auto& cell = field.Cells[last];
                return !cell.IsHole && IsFallable(cell.Blocker.Type()) && !cell.HasContainer() &&
                    !field.HasObstaclesOnWay(last, current);
            }
            int spawn = field.FindSpawn(last);
            return spawn >= 0 && last.NextPoint(field.SpawnsOut[std::size_t(spawn)].direction) == current;
        }
        current = last;
        last = current.LastPoint(field.Cells[current].Direction);
    }
    return true;
}

void FallMechanic::LandChips() {
    field.ForEachReverse([&](Point p, Chip& c, Cell&) {
        if (c.State == ChipState::FallEnd && !WouldFall(p))
            level.Modify(FieldModifications::FallFinished{p});
    });
}

}
