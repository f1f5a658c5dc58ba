#include "match3/mechanics/FieldMechanics.h"
#include "match3/mechanics/FieldModifications.h"
#include "match3/mechanics/Match3GameController.h"

// What answers to the player's moves instead of to matches.
namespace Bramblewick::Match3 {

using namespace FieldModifications;

// ---- Roads ----

void RoadMechanic::LockInput(bool lock) {
    level.input.LockInput(lock);
    level.controller->LockSwap(lock);
}

void RoadMechanic::Process() {
    if (swapsCount <= 0)
        return;
    auto& game = *level.controller;
    if (game.IsFieldIdle()) {
        game.LockMechanics(true);
        timing = false;
        --swapsCount;
        level.input.DropSelection();
        for (auto& road : field.Roads) {
            auto& way = road.entries;
            auto n = way.size();
            for (auto k = n - 1; k > 0; --k)
                level.Modify(MoveOnRoadLily{way[k - 1].position, way[k].position});
            level.Modify(MoveOnRoadLily{way[n - 1].position, way[0].position, false});
        }
        if (swapsCount == 0) {
            game.LockMechanics(false);
            LockInput(false);
        }
    } else if (!level.input.ForcelyLocked() && !game.MechanicsLocked()) {
        level.Touch();
        if (!std::exchange(timing, true))
            timer = level.settings.RoadsDelayTicks();
        else
            --timer;
        if (timer < 1) {
            timing = false;
            LockInput(true);
        }
    }
}

// ---- Wind ----

void WindMechanic::LockInput(bool lock) {
    level.controller->LockSwap(lock);
    level.input.LockInput(lock);
    level.input.DropSelection();
}

void WindMechanic::NotifySwap(Point f, Point t) {
    from = f;
    to = t;
    if (from == to || state != WindState::Idle || !field.AffectedByWind)
        return;
    timer = level.settings.WindDelayTicks();
    state = WindState::Timer;
}

void WindMechanic::Process() {
    if (!field.AffectedByWind || state == WindState::Idle || from == to)
        return;
    if (state == WindState::Timer)
        level.Touch();
    if (state == WindState::Timer && --timer < 1) {
        state = WindState::Shifting;
        LockInput(true);
    }
    auto& game = *level.controller;
    if (!game.IsFieldIdle())
        return;
    game.LockMechanics(true);
    ShiftChips();
    game.LockMechanics(false);
    LockInput(false);
    state = WindState::Idle;
    from = to = {};
}

void WindMechanic::ShiftChips() {
    bool row = from.OnSameRow(to);
    auto line = row ? field.GetRow(from.x) : field.GetColumn(from.y);
    int d = row ? to.y - from.y : to.x - from.x, n = int(line.size());
    for (Point p : line)
        if (field.HasBlockerAt(p) || field.HasBarrelAt(p)) {
            for (Point q : line)
                if (field.Chips[q].Exists())
                    level.Modify(NegativeReaction{q});
            return;
        }
    int far = d > 0 ? n - 1 : 0, near = n - 1 - far, step = d > 0 ? 1 : -1;
    std::vector<char> had;
    for (Point p : line)
        had.push_back(field.Chips[p].Exists());
    auto at = [&](int i) { return line[std::size_t(i)]; };
    level.Modify(WindBlow{at(near), at(far)});
    if (n > 1)
        for (int i = far;; i -= step) {
            level.Modify(WindMove{at(i), i == far ? at(near) : at(i + step), i != near, bool(had[std::size_t(i)])});
            if (i == near)
                break;
        }
}

// ---- Bushes ----

BushSpawnMechanic::BushSpawnMechanic(Level& l, BlockerType t) : FieldMechanic(l), type(t) {
    hasBush = !Bushes().empty();
}

std::vector<Point> BushSpawnMechanic::Bushes() const {
    std::vector<Point> all;
    field.ForEach([&](Point p, const Chip&, const Cell& c) {
        if (c.Blocker.IsTypeOf(type))
            all.push_back(p);
    });
    return all;
}

void BushSpawnMechanic::OnSwap() {
    if (!hasBush || search)
        return;
    bushPlates = Bushes();
    search = true;
    lastApplyMove = level.state.Moves() + 1;  // the move is counted already
}

void BushSpawnMechanic::Process() {
    int moves = lastApplyMove - level.state.Moves();
    if (!search || !hasBush || !moves || level.state.Finished())
        return;
    search = false;
    auto now = Bushes();
    if (now.empty())
        hasBush = false;
    if (now.size() != bushPlates.size() || now.empty())
        return;
    std::vector<Point> free;
    for (Point bush : bushPlates)
        field.ForNeighbors(bush, [&](Point p) {
            auto& chip = field.Chips[p];
            auto& cell = field.Cells[p];
            if (!cell.IsHole && !cell.HasBlocker() && !cell.HasContainer() && chip.IsRemovableByExplosion() &&
                chip.IsAllowState() && !chip.HasBarrier() && std::find(free.begin(), free.end(), p) == free.end())
                free.push_back(p);
        });
    for (; moves > 0 && !free.empty(); --moves) {
        int i = level.random.Range(0, int(free.size()));
        level.Modify(BlockerSpawn{free[std::size_t(i)], {type, 1, type == BlockerType::TransparentBush},
            type == BlockerType::TransparentBush});
        free.erase(free.begin() + i);
    }
}

// ---- Lilies and move bombs ----

void BlockerRecoverMechanic::Process() {
    field.ForEach([&](Point p, Chip&, Cell& c) {
        if (c.Blocker.IsTypeOf(BlockerType::Lily) && c.Blocker.Value() == 1)
            level.Modify(RestoreBlocker{p, 1});
    });
}

void TriggerMechanic::NotifySwap() {
    field.ForEach([&](Point p, Chip& c, Cell&) {
        if (c.IsMoveTrigger())
            level.Modify(DecrementMoveTimer{p, 1});
    });
}

void TriggerMechanic::Process() {
    if (level.state.Win())
        return;
    Point due = Point::Default;
    field.Any([&](Point p, const Chip& c, const Cell&) {
        bool goes = c.IsMoveTrigger() && c.MoveTimer < 1 && c.IsAllowState() && c.IsRemovableByExplosion();
        if (goes)
            due = p;
        return goes;
    });
    if (!due.IsDefault())
        level.Modify(TriggeredExplosion{due});
}

}
