#include "tools/bot/Wishes.h"

namespace Bramblewick::LevelBot {

// Worth of a goal's crop is 1; the rest is measured against it, by trial.
static constexpr float plain = 0.1f, wanted = 1, goalBlocker = 3, buried = 3, inTheWay = 0.7f, path = 1.5f,
                       carried = 30;

void Wishes::Look(const Level& level) {
    field = &level.field;
    hit = beside = GridField<float>(field->Size());
    auto wants = [&](BlockerType type) {
        for (auto& g : level.state.AllGoals)
            if (g.Type() == GoalType::Blocker && g.BlockerType() == type && !g.Achieved())
                return true;
        return false;
    };
    bool wantsResources = false, wantsDropItems = false;
    for (auto& g : level.state.AllGoals) {
        wantsResources |= g.Type() == GoalType::FieldResource && !g.Achieved();
        wantsDropItems |= g.Type() == GoalType::DropItem && !g.Achieved();
    }
    float worthOfChip[int(ChipType::HorseShoe) + 1]{};  // by type
    for (auto& g : level.state.AllGoals)
        if (g.Type() == GoalType::Chip && g.ChipType() > ChipType::None && !g.Achieved())
            worthOfChip[std::size_t(g.ChipType())] += wanted;
    field->ForEach([&](Point p, const Chip& chip, const Cell& cell) {
        if (cell.IsHole)
            return;
        float& on = hit[p] = plain;
        float& near = beside[p];
        if (chip.Type() > ChipType::None)
            on += worthOfChip[std::size_t(chip.Type())];
        if (chip.HasBarrier())
            on += inTheWay;
        if (chip.IsMovesChip()) {
            on += 2;
            near += 2;
        }
        if (chip.IsMovingBox())
            near += inTheWay;
        if (chip.Type() == ChipType::Honey) {
            on += inTheWay;
            near += wants(BlockerType::Honey) ? goalBlocker : inTheWay;
        }
        if (chip.IsMoveTrigger())
            on += 8 + 40 / float(1 + chip.MoveTimer);
        if (chip.Type() == ChipType::FieldResource && wantsResources) {
            on += goalBlocker;
            near += goalBlocker;
        }

        float worth = 0;
        if ((cell.HasTile() || cell.HasBlocker()) && field->HasHiddenObjectAt(p))
            worth += buried;
        if (auto type = cell.Blocker.Type(); type != BlockerType::None) {
            worth += wants(type) ? goalBlocker : inTheWay;
            if (IsBushBlocker(type))
                worth += 1;
            if (type == BlockerType::Amanita && cell.Blocker.Value() == 1)
                worth = -goalBlocker;  // it would grow back
            bool holdsMatchable = type == BlockerType::Chain || type == BlockerType::TransparentBush,
                 onlyBlasts = type == BlockerType::Stone && cell.Blocker.Value() > 1;
            if (!holdsMatchable && !onlyBlasts)
                near += worth;
        }
        if (cell.HasContainer())
            near += 1;
        on += worth;
        if (wantsDropItems && chip.IsDropItem())
            LookAtDropItem(p);
    });
    aside = {};
    if (wantsDropItems)
        LookAtWaysOut();
    anyBeside = std::any_of(beside.begin(), beside.end(), [](float worth) { return worth != 0; });
}

// Everything between the toy and its exit is in its way, the nearest most.
void Wishes::LookAtDropItem(Point p) {
    float worth = path;
    for (int steps = 0; steps < maxFieldSide; ++steps, worth *= 0.9f) {
        p = p.NextPoint(field->Cells[p].Direction);
        if (!field->Contains(p))
            return;
        hit[p] += worth;
        if (field->HasBlockerAt(p))
            beside[p] += 2 * worth;
    }
}

// From the exits backwards, until no place is nearer than it seemed.
void Wishes::LookAtWaysOut() {
    constexpr int noWay = 99;
    aside = GridField<int>(field->Size());
    std::ranges::fill(aside, noWay);
    for (auto& exit : field->DropSpots)
        if (exit.CanPut(ChipType::DropItem) && field->HasCell(exit.PointBefore()))
            aside[exit.PointBefore()] = 0;
    for (bool nearer = true; nearer;) {
        nearer = false;
        field->ForEach([&](Point p, const Chip&, const Cell& cell) {
            if (cell.IsHole)
                return;
            int steps = aside[p];
            Point below = p.NextPoint(cell.Direction);
            for (auto& burrow : field->Teleports)
                if (burrow.Entrance() == p)
                    below = burrow.Exit();
            if (field->HasCell(below))
                steps = std::min(steps, aside[below]);
            field->ForNeighbors(p, [&](Point n) {
                if (!field->Cells[n].IsHole && !field->HasObstaclesOnWay(p, n))
                    steps = std::min(steps, aside[n] + 1);
            });
            nearer |= steps < aside[p];
            aside[p] = steps;
        });
    }
}

float Wishes::ValueOf(const PossibleMoveData& m) const {
    Point to = m.move.SwapToPosition, from = m.move.SwapFromPosition();
    auto a = field->Chips[from].Base(), b = field->Chips[to].Base();
    if (m.pattern == PatternType::BonusCombination)
        return 8 + 1.5f * (ValueOfBonus(to, a) + ValueOfBonus(to, b));
    // A bonus that goes off now won't serve a better moment.
    if (m.pattern == PatternType::BonusActivation)
        return std::max(0.0f, a.IsBonus() ? ValueOfBonus(to, a) : ValueOfBonus(from, b)) * 0.8f;

    float value = m.pattern == PatternType::Five ? 8
        : m.pattern == PatternType::Cross        ? 6
        : m.pattern == PatternType::Three        ? 0
                                                 : 4;
    // The moved chip brings its own colour along; what lay in the target's place stays.
    value += hit[from] - plain;
    if (aside.Length() && field->Chips[to].IsDropItem())
        value += carried * float(aside[to] - aside[from]);
    for (Point p : m.move.Points)
        if (p != from)
            value += hit[p];
    if (!anyBeside)
        return std::max(0.0f, value);
    unsigned counted[maxFieldSide]{};  // one bit for each column
    for (Point p : m.move.Points)
        field->ForNeighbors(p == from ? to : p, [&](Point n) {
            if (counted[n.x] & 1u << n.y)
                return;
            counted[n.x] |= 1u << n.y;
            auto& blocker = field->Cells[n].Blocker;
            if (!blocker.IsTypeOf(BlockerType::ColorBox) || blocker.ColorBox == a.type)
                value += beside[n];
        });
    return std::max(0.0f, value);
}

float Wishes::ValueOfBonus(Point at, BaseChip bonus) const {
    float value = 0;
    switch (bonus.bonusType) {
    case ChipBonusType::Horizontal:
        for (int y = 0; y < field->SizeY(); ++y)
            value += Touched({at.x, y});
        break;
    case ChipBonusType::Vertical:
        for (int x = 0; x < field->SizeX(); ++x)
            value += Touched({x, at.y});
        break;
    case ChipBonusType::AOEStage1:
    case ChipBonusType::AOEStage2:
    case ChipBonusType::AOEComboStage2:
        for (int x = -2; x <= 2; ++x)
            for (int y = -2; y <= 2; ++y)
                if (std::abs(x) + std::abs(y) < 4)
                    value += Touched(at + Point{x, y});
        break;
    case ChipBonusType::Seeker:
    case ChipBonusType::BoxWithSeekers: value = 5; break;
    case ChipBonusType::ColorBomb: value = 9; break;
    default: break;
    }
    return value;
}

}
