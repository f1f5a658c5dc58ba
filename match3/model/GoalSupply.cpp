#include "match3/model/GoalSupply.h"

namespace Bramblewick::Match3 {

int CountOnBoard(const Field& field, const GoalItem& goal) {
    int count = 0;
    auto add = [&](auto&& wanted) {
        field.ForEach([&](Point, const Chip& chip, const Cell& cell) { count += wanted(chip, cell.Blocker); });
    };
    auto holds = [](const Blocker& box, SurpriseBoxActionType what) {
        return box.IsTypeOf(BlockerType::SurpriseBox) && box.SurpriseBox && box.SurpriseBox->type == what;
    };
    switch (goal.type) {
    case GoalType::None: break;
    case GoalType::Chip: add([&](auto& chip, auto&) { return chip.Type() == goal.chip; }); break;
    case GoalType::DropItem:
        add([&](auto& chip, auto& box) { return chip.IsDropItem() || holds(box, SurpriseBoxActionType::DropItem); });
        break;
    case GoalType::FieldResource:
        add([&](auto& chip, auto& box) {
            return chip.Type() == ChipType::FieldResource || holds(box, SurpriseBoxActionType::ExtraGoal);
        });
        break;
    case GoalType::Blocker:
        add([&](auto& chip, auto& blocker) {
            return blocker.IsTypeOf(goal.blocker) ||
                (goal.blocker == BlockerType::Honey && chip.Type() == ChipType::Honey);
        });
        break;
    case GoalType::HiddenObject:
        count = int(std::ranges::count(field.HiddenObjects, false, &HiddenObject::Collected));
        break;
    }
    return count;
}

}
