#include "match3/view/cells/ExtraResourceContainer.h"
#include "match3/view/FieldView.h"
#include "match3/view/hud/HudSettings.h"

namespace Bramblewick::Match3::View {

void ExtraResourceContainerBehaviour::Initialize(BaseChip chip, FieldView& field) {
    auto goal = std::ranges::find(field.goals, GoalType::FieldResource, &GoalItem::type);
    if (goal == field.goals.end())
        return ContainerBehaviour::Initialize(chip, field);  // nobody collects it: it looks as its kind does
    spriteRenderer->sprite = goals->GetDropItemSprites(goal->resource).main;
}

}
