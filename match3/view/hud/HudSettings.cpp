#include "match3/view/hud/HudSettings.h"
#include "framework/core/Check.h"
#include "match3/model/Field.h"
#include <algorithm>

namespace Bramblewick::Match3::View {

const SpriteRef& GoalSettings::GetMovesSprite(ChipType type) const {
    auto found = std::ranges::find(movesSprites, type, &MovesSprite::type);
    Lodestar::Check::True<Lodestar::InvalidOperationException>(
        found != movesSprites.end(), "There is no moves sprite for {0}", type);
    return found->sprite;
}

template <class List, class Key> static auto LastOf(const List& entries, Key key, const char* list) {
    decltype(entries.front().value) result{};
    for (auto& entry : entries)
        if (entry.key == key)
            result = entry.value;
    if (!result)
        Log::Error("View/ExtraGoalSettings: there is no picture of {0} in " + std::string(list), key);
    return result;
}
SpriteRef ExtraGoalSettings::GetChipGoalSprite(ChipType type) const { return LastOf(chipGoals, type, "chipGoals"); }
SpriteTuple ExtraGoalSettings::GetDropItemSprites(Match3::Resource resource) const {
    return LastOf(dropItemGoals, resource, "dropItemGoals");
}
SpriteTuple ExtraGoalSettings::GetHiddenObjectSprite(Match3::Resource resource) const {
    return LastOf(hiddenObjectGoals, resource, "hiddenObjectGoals");
}
SpriteRef ExtraGoalSettings::GetBlockerSprite(BlockerType type, int layers) const {
    for (auto& goal : blockerGoals)
        if (goal.key == type && layers > 0 && !goal.looks.empty())
            return goal.looks[std::min(std::size_t(layers), goal.looks.size()) - 1];
    return LastOf(blockerGoals, type, "blockerGoals");
}

// Of a running level's cells, or of those in its file.
static int UsualLayers(const auto& cells, Point size, BlockerType type) {
    std::array<int, 10> counts{};
    for (int x = 0; x < size.x; ++x)
        for (int y = 0; y < size.y; ++y)
            if (auto& blocker = cells[Point{x, y}].Blocker; blocker.Type() == type)
                ++counts[std::size_t(std::clamp(blocker.Value(), 0, 9))];
    return int(std::ranges::max_element(counts) - counts.begin());
}

SpriteRef ExtraGoalSettings::GetGoalIcon(const GoalItem& goal, const Field* field) const {
    return GetGoalIcon(goal, field ? UsualLayers(field->Cells, field->Size(), goal.blocker) : 0);
}
SpriteRef ExtraGoalSettings::GetGoalIcon(const GoalItem& goal, const StageSettings& stage) const {
    return GetGoalIcon(goal, UsualLayers(stage.field.Cells, stage.field.Size, goal.blocker));
}

SpriteRef ExtraGoalSettings::GetGoalIcon(const GoalItem& goal, int layers) const {
    switch (goal.type) {
    case GoalType::Chip: return GetChipGoalSprite(goal.chip);
    case GoalType::Blocker: return GetBlockerSprite(goal.blocker, layers);
    case GoalType::HiddenObject: return GetHiddenObjectSprite(goal.resource).ui;
    case GoalType::FieldResource: return GetDropItemSprites(goal.resource).main;
    default: return GetDropItemSprites(goal.resource).ui;
    }
}

const SpriteRef& TeleportSettingsImplementation::Down(const std::vector<Entry>& entries) {
    auto found = std::ranges::find(entries, Direction::Down, &Entry::direction);
    Lodestar::Check::True<Lodestar::InvalidOperationException>(
        found != entries.end(), "There is no teleport sprite for Down");
    return found->sprite;
}

}
