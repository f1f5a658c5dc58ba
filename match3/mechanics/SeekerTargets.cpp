#include "match3/mechanics/SeekerTargets.h"

namespace Bramblewick::Match3 {

using B = ChipBonusType;

std::vector<Point> SeekerTargets::Candidates(SeekerPriority priority) const {
    std::vector<Point> points;
    auto open = [](const Chip& c) {
        return c.IsAllowState() && c.IsRemovableByExplosion() && !c.MarkedToForceRemove();
    };
    auto find = [&](auto&& wanted) {
        field.ForEach([&](Point p, const Chip& c, const Cell& cell) {
            if (wanted(p, c, cell))
                points.push_back(p);
        });
    };
    auto unlocked = [](const Chip& c, const Cell& cell) { return !cell.HasBlocker() && !c.HasBarrier(); };
    auto belowDropItems = [&](auto&& wanted) {
        field.ForEach([&](Point p, const Chip& c, const Cell& cell) {
            if (!c.IsDropItem())
                return;
            Point t = p.NextPoint(cell.Direction);
            if (field.HasCell(t) && wanted(field.Chips[t], field.Cells[t]))
                points.push_back(t);
        });
    };
    auto grass = [&](int value, bool onGoal, bool unlock) {
        find([&](Point p, const Chip& c, const Cell& cell) {
            return cell.HasTile() && cell.CrashTile.Value() == value && cell.IsRemovableByExplosion() && open(c) &&
                (!onGoal || field.HasHiddenObjectAt(p)) && (!unlock || unlocked(c, cell));
        });
    };
    auto bonus = [&](auto&& type, bool unlock) {
        find([&](Point, const Chip& c, const Cell& cell) {
            return c.Exists() && open(c) && type(c.BonusType()) && c.IsBonusActivationAllowed() &&
                !c.IsBonusActivated() && (!unlock || unlocked(c, cell));
        });
    };
    switch (priority) {
    case SeekerPriority::BlockerDropItem:
        belowDropItems([&](const Chip& c, const Cell& cell) {
            return cell.HasBlocker() && cell.Blocker.Value() > 0 && cell.IsRemovableByExplosion() &&
                c.IsRemovableByExplosion() && !c.MarkedToForceRemove();
        });
        break;
    case SeekerPriority::ChipDropItem:
        belowDropItems([&](const Chip& c, const Cell&) { return c.Exists() && open(c); });
        break;
    case SeekerPriority::GoalUnderBlocker:
        find([&](Point, const Chip& c, const Cell& cell) {
            return cell.HasBlocker() && cell.Blocker.Value() == 1 && cell.IsStopped() &&
                c.Type() == ChipType::FieldResource && open(c);
        });
        break;
    case SeekerPriority::GoalChip: {
        bool wanted = false;
        for (auto& g : level.state.AllGoals)
            wanted |= g.Type() == GoalType::Chip && !g.Achieved();
        if (wanted)
            find([&](Point, const Chip& c, const Cell&) {
                return level.state.DoesHasChipGoalOfType(c.Type()) && open(c);
            });
        break;
    }
    case SeekerPriority::FirstLevelGrassOnGoal: grass(1, true, true); break;
    case SeekerPriority::RandomSecondLevelGrass: grass(2, false, false); break;
    case SeekerPriority::MovesChip:
        find([&](Point, const Chip& c, const Cell&) {
            return c.IsMovesChip() && c.Type() != ChipType::Move1 && open(c);
        });
        break;
    case SeekerPriority::BonusChip:
        bonus(
            [](B b) {
                return b == B::Horizontal || b == B::Vertical || b == B::AOEStage1 || b == B::Seeker ||
                    b == B::MoveTrigger;
            },
            false);
        break;
    case SeekerPriority::OpenSeekerBox: bonus([](B b) { return b == B::BoxWithSeekers; }, true); break;
    case SeekerPriority::RandomPoint:
        find([&](Point, const Chip& c, const Cell& cell) { return cell.IsRemovableByExplosion() && open(c); });
        break;
    }
    return points;
}

Point SeekerTargets::FindTargetWithPriorities(const std::vector<Point>& except, bool carriesBonus) const {
    for (auto priority : level.assets.seekers.priorities) {
        auto points = Candidates(priority);
        std::erase_if(points, [&](Point p) {
            if (std::find(except.begin(), except.end(), p) != except.end())
                return true;
            if (!carriesBonus)
                return false;
            auto& c = field.Chips[p];
            bool fits = c.BonusType() == B::None || IsLineType(c.BonusType()) || c.BonusType() == B::AOEStage1 ||
                c.BonusType() == B::Seeker;
            return !fits || !IsDismissable(c.Type()) || c.HasBarrier() || field.Cells[p].HasBlocker();
        });
        if (!points.empty())
            return level.random.Pick(points);
    }
    return Point::Default;
}

std::vector<Point> SeekerTargets::FindPossibleTargets(int count, std::vector<Point> except, bool carriesBonus) const {
    std::vector<Point> targets;
    while (count-- > 0)
        if (Point t = FindTargetWithPriorities(except, carriesBonus); !t.IsDefault()) {
            targets.push_back(t);
            except.push_back(t);
        }
    return targets;
}

}
