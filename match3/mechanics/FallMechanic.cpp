/*
 * Moves chips under gravity into open places and ends the fall of those that have nowhere to go.
 * IterateFalling walks the rows from last to first, asks FindNextPosition where each candidate
 * goes and records the move in the set of open places, which the other checks read instead of
 * working it out from the field. LandChips needs that same set after the last pass, because a
 * place that is still open there means that a chip may move on.
 */
#include "match3/mechanics/FallMechanic.h"
#include "match3/mechanics/FieldModifications.h"

namespace Bramblewick::Match3 {

bool FallMechanic::IterateFalling(PlaceSet& open) {
    if (!open.Any())
        return false;

    bool again = false;
    const auto whole = PlaceSet::FullRow(field.SizeY());
    for (int x = field.SizeX(); x-- > 0;) {
        // Only chips beside an open place are asked; where all falls down, only those above it. Through grass they fall
        // from farther away.
        auto near = open.Row(x + 1) | (allDown ? 0 : open.Row(x) | open.Row(x - 1)) | (hasGrass ? open.Row(x + 2) : 0);
        // A diagonal step shifts the column by one, so an open place in column 3 has columns 2, 3
        // and 4 asked. The mask cuts off bits that were shifted out of the row.
        for (auto left = (hasGrass && !allDown ? whole : near | near << 1 | near >> 1) & whole; left;) {
            Point p{x, PlaceSet::TakeLast(left)};
            auto& chip = field.Chips[p];
            auto& cell = field.Cells[p];
            if (!chip.CanFall() || cell.IsHole || !cell.IsStopped() || !IsFallable(cell.Blocker.Type()) ||
                cell.HasContainer() || cell.GravityLocked())
                continue;
            Point next = FindNextPosition(p, chip, open);
            if (next == p)
                continue;
            // Chips are asked from the bottom up, so where all falls down, whoever is behind has yet to come.
            again |= hasGrass || !allDown || next != p + Point{1, 0};
            level.input.DropSelection(p);
            level.Modify(FieldModifications::Fall{p, next});
            // Closing the target at once keeps a second chip of this pass from choosing it too.
            open.Remove(next);
            if (cell.IsFallAllowed()) {
                open.Add(p);
                // With sideways gravity the chip one column before may now fall into p. It was
                // perhaps not in the row's mask when that was made, and since columns are taken
                // from the last, its turn is still to come.
                if (!allDown)
                    left |= PlaceSet::Column(p.y - 1) & whole;
            }
        }
    }
    // With all gravity down and no grass, a fall from (4, 2) to (5, 2) asks for no further pass,
    // while a slide to (5, 3) does.
    return again;
}

Point FallMechanic::FindNextPosition(Point p, const Chip& chip, const PlaceSet& open) const {
    Point to = p.NextPoint(field.Cells[p].Direction);
    if (to != p && CheckFallAbility(to, open) && !field.HasObstaclesOnWay(p, to))
        return to;
    auto d = field.Cells[p].Direction;
    Point left = p.DiagonalPoint(d, -1), right = p.DiagonalPoint(d, 1);
    // A quick way out for most chips at rest, before the longer walks below. Returning p means
    // that the chip stays.
    if (!open.Has(left) && !open.Has(right))
        return p;
    if (chip.State == ChipState::FallEnd && WouldFallForward(p, open))
        return p;  // waits for its straight way
    bool canLeft = open.Has(left) && CanFallDiagonally(p, left, open),
         canRight = open.Has(right) && CanFallDiagonally(p, right, open);
    // The coin is tossed only when both sides are free, so no random draw is spent on a forced
    // move.
    if (canLeft && canRight)
        return level.random.Coin() ? left : right;
    return canLeft ? left : canRight ? right : p;
}

// Grass lets a chip in only when it can go on.
bool FallMechanic::LeadsThroughGrass(Point to, const PlaceSet& open) const {
    if (!field.Contains(to))
        return false;
    auto& cell = field.Cells[to];
    if (!IsNeededFallCheck(cell.Blocker.Type()))
        return false;
    Point feeder = to.LastPoint(cell.Direction), beyond = to.NextPoint(cell.Direction);
    // With gravity down and grass at (3, 1), a chip that can fall must stand at (2, 1), (4, 1)
    // must be open and the grass itself empty.
    return field.Contains(feeder) && field.Contains(beyond) && field.Chips[feeder].CanFall() && open.Has(beyond) &&
        !field.Chips[to].Exists();
}

bool FallMechanic::WouldFallForward(Point p, const PlaceSet& open) const {
    // As many steps as there are cells: a ring of gravity ends there.
    for (int steps = field.SizeX() * field.SizeY(); steps-- > 0 && field.Contains(p);) {
        Point to = p.NextPoint(field.Cells[p].Direction);
        if (to == p || !CheckFallAbility(to, open) || field.HasObstaclesOnWay(p, to))
            return false;
        // Grass and cells with a teleport are passed through and not taken for the end of the way;
        // the walk goes on behind them.
        if (!field.HasTeleport(to) && open.Has(to))
            return true;
        p = to;
    }
    return false;
}

bool FallMechanic::CanFallDiagonally(Point from, Point to, const PlaceSet& open) const {
    auto& chip = field.Chips[from];
    // Refusing the place the chip last slid from and limiting its detours keeps chips from sliding
    // to and fro without end.
    if (to == from || to == chip.SlidFrom || chip.Detours >= Chip::maxDetours || IsFallingFromTop(from, to, open))
        return false;
    // A slide from (4, 2) to (5, 3) may round the corner (4, 3) or (5, 2); one way free of
    // obstacles is enough.
    Point a{from.x, to.y}, b{to.x, from.y};
    return !field.HasObstaclesOnWay({from, a, to}) || !field.HasObstaclesOnWay({from, b, to});
}

// Whether something will come straight down into the place: a chip, or a new one from a spawner. `origin` counts as
// left.
bool FallMechanic::IsFallingFromTop(Point origin, Point to, const PlaceSet& open) const {
    Point current = to, last = current.LastPoint(field.Cells[current].Direction);
    for (int steps = std::max(field.SizeX(), field.SizeY()); steps-- > 0;) {
        // Walks against gravity through open places. The first one that is not open, or is cut off
        // by an obstacle, decides the answer.
        if (last != origin && (!open.Has(last) || field.HasObstaclesOnWay(current, last))) {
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
    // When the steps run out, as in a ring of gravity, the answer is yes and the slide is refused.
    return true;
}

void FallMechanic::LandChips(const PlaceSet& fallen, const PlaceSet& open) {
    fallen.ForEachReverse([&](Point p) {
        if (field.Chips[p].State != ChipState::FallEnd || WouldFallForward(p, open))
            return;
        // A chip that still has a way to either side stays in FallEnd; the return ends the turn of
        // this chip, not the whole loop.
        for (int side : {-1, 1})
            if (Point to = p.DiagonalPoint(field.Cells[p].Direction, side);
                open.Has(to) && CanFallDiagonally(p, to, open))
                return;
        level.Modify(FieldModifications::FallFinished{p});
    });
}

}
