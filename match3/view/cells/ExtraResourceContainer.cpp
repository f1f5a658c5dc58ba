#include "match3/view/cells/ExtraResourceContainer.h"
#include "match3/view/FieldView.h"
#include "match3/view/hud/HudSettings.h"

namespace Bramblewick::Match3::View {

void ExtraResourceContainerBehaviour::Initialize(BaseChip chip, FieldView& field) {
    auto wanted = field.GoalResource(GoalType::FieldResource);
    if (wanted == Resource::Nothing)
        return ContainerBehaviour::Initialize(chip, field);  // nobody collects it: it looks as its kind does
    spriteRenderer->sprite = goals->GetDropItemSprites(wanted).main;
}

}
