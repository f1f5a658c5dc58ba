#include "match3/mechanics/BoosterPrompter.h"
#include "match3/mechanics/Boosters.h"

namespace Bramblewick::Match3 {

namespace {

// The goal that alone is still open, if it is of this kind.
const LevelGoal* NeededGoal(const GameState& state, GoalType type) {
    const LevelGoal* open = nullptr;
    for (auto& goal : state.AllGoals) {
        if (goal.Achieved())
            continue;
        if (open)
            return nullptr;
        open = &goal;
    }
    return open && open->Type() == type ? open : nullptr;
}

int CountPlainChips(const Field& field, ChipType type) {
    int count = 0;
    field.ForEach([&](Point, const Chip& chip, const Cell&) { count += chip.Type() == type && !chip.IsBonus(); });
    return count;
}

std::optional<Point> OnlyDropItem(const Level& level) {
    auto* goal = NeededGoal(level.state, GoalType::DropItem);
    if (!goal || goal->Remainder() != 1)
        return std::nullopt;
    std::vector<Point> found;
    level.field.ForEach([&](Point p, const Chip& chip, const Cell&) {
        if (chip.IsDropItem())
            found.push_back(p);
    });
    return found.size() == 1 ? std::optional(found[0]) : std::nullopt;
}

bool ColorBombHelps(const Level& level) {
    auto* goal = NeededGoal(level.state, GoalType::Chip);
    return goal && goal->Remainder() >= 4 && CountPlainChips(level.field, goal->ChipType()) >= goal->Remainder();
}
bool ShovelTakesLastChips(const Level& level) {
    auto* goal = NeededGoal(level.state, GoalType::Chip);
    return goal && goal->Remainder() <= 3 && CountPlainChips(level.field, goal->ChipType()) >= goal->Remainder();
}
bool ShovelFreesDropItem(const Level& level) {
    auto item = OnlyDropItem(level);
    if (!item)
        return false;
    for (auto& spot : level.field.DropSpots) {
        auto before = spot.PointBefore();
        if (!BoosterRules::CanDeleteChip(level.field, before))
            return false;  // one closed exit: better no advice than a wrong one
        if (item->NextPoint(level.field.Cells[*item].Direction) == before)
            return true;
    }
    return false;
}
bool ShovelUncoversHiddenObject(const Level& level) {
    auto* goal = NeededGoal(level.state, GoalType::HiddenObject);
    if (!goal || goal->Remainder() != 1)
        return false;
    int covered = 0;
    for (auto& thing : level.field.HiddenObjects)
        if (!thing.Collected)
            for (Point p : thing.settings.Positions())
                covered += level.field.HasBlockerAt(p) || level.field.HasTileAt(p);
    return covered == 1 || covered == 2;
}
bool SwapBringsDropItemHome(const Level& level) {
    auto item = OnlyDropItem(level);
    return item && std::ranges::any_of(level.field.DropSpots, [&](const DropSpot& spot) {
        return BoosterRules::CanSwapChips(level.field, *item, spot.PointBefore());
    });
}

struct Rule {
    BoosterPromptRule id;
    BoosterType booster;
    int moves;  // at most so many are left
    bool (*isTriggered)(const Level& level);
};
constexpr Rule allRules[] = {{BoosterPromptRule::ColorBomb, BoosterType::ColorBomb, 1, ColorBombHelps},
    {BoosterPromptRule::SimpleGoal, BoosterType::DeleteChip, 1, ShovelTakesLastChips},
    {BoosterPromptRule::DropItemChip, BoosterType::DeleteChip, 1, ShovelFreesDropItem},
    {BoosterPromptRule::HiddenObject, BoosterType::DeleteChip, 1, ShovelUncoversHiddenObject},
    {BoosterPromptRule::SwapGoal, BoosterType::SwapChips, 2, SwapBringsDropItemHome}};

}

std::optional<BoosterType> SearchBoosterPrompt(
    Level& level, const std::vector<BoosterPromptRule>& rules, const std::function<bool(BoosterType)>& isOwned) {
    std::vector<BoosterType> found;
    for (auto id : rules) {
        auto& rule = *std::ranges::find(allRules, id, &Rule::id);
        int moves = level.state.Moves();
        if (moves >= 1 && moves <= rule.moves && isOwned(rule.booster) && rule.isTriggered(level))
            found.push_back(rule.booster);
    }
    if (found.empty())
        return std::nullopt;
    return found[found.size() == 1 ? 0 : std::size_t(level.random.Range(0, int(found.size())))];
}

}
