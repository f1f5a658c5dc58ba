/*
 * Brings chips down and into the field: gravity, teleports, exits and spawners. IterateFalling
 * makes one pass of single steps and tells whether another is needed, and LandChips ends the fall
 * of chips that cannot go on. ProcessDropSpots takes chips out at the exits and sets the next
 * waiting item free, so it has to run before SpawnMechanic::Process if that item is to come in the
 * same round. Scripted chips wait in dropItemChips until a spawner has room for them.
 */
#include "match3/mechanics/FieldMechanics.h"
#include "match3/mechanics/FieldModifications.h"
#include "match3/model/ChipGenerator.h"
#include "match3/model/Require.h"

namespace Bramblewick::Match3 {

// ---- Falling ----

bool FallMechanic::IterateFalling() {
    // Where a chip may come to, with a rim around. Most chips have no such place beside them and are passed at a
    // glance.
    constexpr int width = maxFieldSide + 2;
    std::uint8_t open[width * width]{};
    // The rim spares the neighbour lookups a bounds check: (-1, -1) maps to 0 and (0, 0) to width
    // + 1, so the places around an edge cell lie within the array and read as closed.
    auto at = [](Point p) { return (p.x + 1) * width + p.y + 1; };
    // With grass the map does not decide who is asked: the pass runs even if the map is empty, and
    // the shortcut below is off.
    bool any = hasGrass;
    field.ForEach([&](Point p, const Chip& c, const Cell& cell) {
        if (!c.Exists() && c.IsStop() && cell.IsFallAllowed()) {
            open[at(p)] = 1;
            any = true;
        }
    });
    if (!any)
        return false;

    bool again = false;
    for (int x = field.SizeX(); x-- > 0;)
        for (int y = field.SizeY(); y-- > 0;) {
            Point p{x, y};
            auto& cell = field.Cells[p];
            int here = at(p);
            // Adding width steps one row down, so a chip at (4, 2) looks at (5, 1), (5, 2) and (5,
            // 3). Cells with another direction skip this shortcut and get the full check.
            if (!hasGrass && cell.Direction == Direction::Down &&
                !(open[here + width] | open[here + width - 1] | open[here + width + 1]))
                continue;
            auto& chip = field.Chips[p];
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
            // The map has to follow each move. After a fall from (4, 2) to (5, 2) the place (4, 2)
            // is open, so the chip at (3, 2) can follow in this same pass.
            open[at(next)] = 0;
            open[here] = cell.IsFallAllowed();
        }
    return again;
}

// Straight comes before diagonal, and p itself as the answer means that the chip stays.
Point FallMechanic::FindNextPosition(Point p, const Chip& chip) const {
    Point to = p.NextPoint(field.Cells[p].Direction);
    if (to != p && CheckFallAbility(to) && !field.HasObstaclesOnWay(p, to))
        return to;
    if (chip.State == ChipState::FallEnd && WouldFallForward(p))
        return p;  // waits for its straight way
    auto d = field.Cells[p].Direction;
    Point left = p.DiagonalPoint(d, -1), right = p.DiagonalPoint(d, 1);
    bool canLeft = CanFallDiagonally(p, left), canRight = CanFallDiagonally(p, right);
    // Chance decides only between two free sides; a single free side is taken without a draw.
    if (canLeft && canRight)
        return level.random.Coin() ? left : right;
    return canLeft ? left : canRight ? right : p;
}

// Grass lets a chip in only when it can go on.
bool FallMechanic::CheckFallAbility(Point to) const {
    if (!field.Contains(to))
        return false;
    auto& cell = field.Cells[to];
    // Other cells follow the plain rule of the field; the checks below are for blockers that a
    // chip must be able to leave again.
    if (!IsNeededFallCheck(cell.Blocker.Type()))
        return field.CanFallTo(to);
    // Both neighbours follow the gravity of the grass cell, not that of the chip that asks. With
    // gravity down and grass at (3, 1) they are (2, 1) and (4, 1).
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
        // A cell with a teleport, or grass that leads on, does not end the search; the walk
        // continues from there until a free place or a barrier settles it.
        if (!field.HasTeleport(to) && field.CanFallTo(to))
            return true;
        p = to;
    }
    return false;
}

// Answers without tossing the coin of FindNextPosition, so asking leaves the random sequence as it
// was.
bool FallMechanic::WouldFallDiagonally(Point p) const {
    auto d = field.Cells[p].Direction;
    return CanFallDiagonally(p, p.DiagonalPoint(d, -1)) || CanFallDiagonally(p, p.DiagonalPoint(d, 1));
}

bool FallMechanic::CanFallDiagonally(Point from, Point to) const {
    // The cheap refusals come first and the walk up the field last. SlidFrom bars the way straight
    // back, and the limit on detours ends longer wanderings.
    if (to == from || to == field.Chips[from].SlidFrom || field.Chips[from].Detours >= Chip::maxDetours ||
        !field.CanFallTo(to) || IsFallingFromTop(from, to))
        return false;
    // The two corners of the step: for (4, 2) to (5, 3) they are (4, 3) and (5, 2). It is enough
    // if the way round one of them is clear.
    Point a{from.x, to.y}, b{to.x, from.y};
    return !field.HasObstaclesOnWay({from, a, to}) || !field.HasObstaclesOnWay({from, b, to});
}

// Whether something will come straight down into the place: a chip, or a new one from a spawner. `origin` counts as
// left.
bool FallMechanic::IsFallingFromTop(Point origin, Point to) const {
    Point current = to, last = current.LastPoint(field.Cells[current].Direction);
    for (int steps = std::max(field.SizeX(), field.SizeY()); steps-- > 0;) {
        // Places that a chip could fall to are empty and are passed on the way up. The origin is
        // passed as well, since its chip is the one about to slide away.
        if (last != origin && (!field.CanFallTo(last) || field.HasObstaclesOnWay(current, last))) {
            if (field.Contains(last)) {
                auto& cell = field.Cells[last];
                // Judges the cell and the way out of it; the chip in it is not asked.
                return !cell.IsHole && IsFallable(cell.Blocker.Type()) && !cell.HasContainer() &&
                    !field.HasObstaclesOnWay(last, current);
            }
            int spawn = field.FindSpawn(last);
            // Outside the field only a spawner can feed the column, and only if it points at the
            // place just reached.
            return spawn >= 0 && last.NextPoint(field.SpawnsOut[std::size_t(spawn)].direction) == current;
        }
        current = last;
        last = current.LastPoint(field.Cells[current].Direction);
    }
    // Steps run out without a source, for example in a ring of gravity: the place counts as fed,
    // so nothing slides into it.
    return true;
}

void FallMechanic::LandChips() {
    field.ForEachReverse([&](Point p, Chip& c, Cell&) {
        // A chip with a way on keeps its FallEnd state and is asked again at the next call.
        if (c.State == ChipState::FallEnd && !WouldFall(p))
            level.Modify(FieldModifications::FallFinished{p});
    });
}

// ---- Teleports ----

void TeleportMechanic::Process() {
    for (auto& t : field.Teleports) {
        // The limit on detours holds here as it does for slides, so a chip that has used them up
        // stays at the entrance.
        if (!field.HasCell(t.Entrance()) || !field.Cells[t.Entrance()].IsFallAllowed() ||
            !field.Chips[t.Entrance()].CanFall() || field.Chips[t.Entrance()].Detours >= Chip::maxDetours)
            continue;
        Point exit = t.Exit();
        // An exit may lie beside the field or over a gap. From (-1, 3) with direction Down the
        // search goes to (0, 3), then (1, 3), until it meets a cell. The bounds allow one step of
        // rim on each side, and an exit without direction is not moved.
        while (!field.HasCell(exit) && t.exit.direction != Direction::None && exit.x >= -1 && exit.y >= -1 &&
            exit.x <= field.SizeX() && exit.y <= field.SizeY())
            exit = exit.NextPoint(t.exit.direction);
        if (!field.HasCell(exit))
            Fail("There is no exit point for teleport from {0} to {1} in " + Engine::ToText(t.exit.direction) +
                    " direction",
                {t.Entrance(), t.Exit()});
        // If the exit is taken, the chip is left at the entrance and gets another chance at the
        // next call.
        if (field.Cells[exit].IsFallAllowed() && !field.Chips[exit].Exists())
            level.Modify(FieldModifications::TeleportChip{t.Entrance(), exit});
    }
}

// ---- Exits and spawners ----

void SpawnMechanic::ProcessDropSpots() {
    bool any = false;
    for (auto& spot : field.DropSpots) {
        Point p = spot.PointBefore();
        // A spot with a direction takes a chip only from a cell whose gravity points the same way.
        if (!field.IsActivePoint(p) || (!spot.Undirected() && field.Cells[p].Direction != spot.direction))
            continue;
        auto type = field.Chips[p].Type();
        if (type == ChipType::None || !spot.CanPut(type))
            continue;
        level.Modify(FieldModifications::DropIntoSpot{p, spot.position, spot.Undirected()});
        any = true;
    }
    if (!any)
        return;
    // A negative number marks an item that waits for an earlier one to leave. Giving it the
    // current move count makes Release pick it up. One item is set free per call, however many
    // spots took a chip.
    for (auto& item : field.DropItems)
        if (item.moveNumber < 0) {
            item.moveNumber = level.state.Moves();
            break;
        }  // the next one may come
}

void SpawnMechanic::Release(std::vector<ScriptedChip>& items, bool allowNegative) {
    // The predicate also queues the item, which works because std::erase_if asks it once for each.
    // At move count 5 an item numbered 5 goes, 4 and 6 stay, and -1 goes only with allowNegative.
    std::erase_if(items, [&](auto& item) {
        if (item.moveNumber != level.state.Moves() && !(allowNegative && item.moveNumber < 0))
            return false;
        dropItemChips.push_back({{item.type, item.bonusType}, item.portals});
        return true;
    });
}

void SpawnMechanic::Process() {
    if (!field.DropItems.empty())
        Release(field.DropItems, false);
    if (!field.SpecialChips.empty())
        Release(field.SpecialChips, true);
    // For each spawner the index of its item in dropItemChips, or -1 for none.
    spawnToDropItem.assign(field.SpawnsOut.size(), -1);
    // Items choose in the order of the queue and a spawner takes one at most. An item that finds
    // no free spawner stays queued for a later call.
    for (int i = 0; i < int(dropItemChips.size()); ++i) {
        std::vector<int> free;
        for (Point p : dropItemChips[std::size_t(i)].spawns) {
            int s = field.FindSpawn(p);
            if (s >= 0 && spawnToDropItem[std::size_t(s)] < 0 &&
                field.CanFallTo(p.NextPoint(field.SpawnsOut[std::size_t(s)].direction)))
                free.push_back(s);
        }
        if (!free.empty())
            spawnToDropItem[std::size_t(level.random.Pick(free))] = i;
    }
    std::vector<int> used;
    for (std::size_t s = 0; s < field.SpawnsOut.size(); ++s) {
        auto& spawn = field.SpawnsOut[s];
        Point target = spawn.position.NextPoint(spawn.direction);
        // Checked again for all spawners, as an earlier one in this loop may have filled the
        // place. Nothing is spawned against the gravity of the target cell.
        if (!field.CanFallTo(target) || IsOpposite(field.Cells[target].Direction, spawn.direction))
            continue;
        int item = spawnToDropItem[s];
        BaseChip chip = item < 0 ? field.ChipGenerator->GetNextChip(int(s)) : dropItemChips[std::size_t(item)].chip;
        if (item >= 0)
            used.push_back(item);
        if (chip.type != ChipType::None)
            level.Modify(FieldModifications::Spawn{spawn.position, target, chip});
    }
    // Highest index first: with 1 and 3 used, erasing 3 leaves 1 in place, while erasing 1 first
    // would move the other item to 2.
    std::sort(used.rbegin(), used.rend());
    for (int i : used)
        dropItemChips.erase(dropItemChips.begin() + i);
}

}
