#include "match3/view/ChipParts.h"
#include "match3/view/FieldView.h"

namespace Bramblewick::Match3::View {

void ContainerBehaviour::Initialize(BaseChip chip, FieldView& field) {
    spriteRenderer->sprite = field.GetChipSprites(chip).main;
}
void ContainerBehaviour::OnPutIntoObjectPool() {
    animator->Rebind();  // what an animation has moved, coloured or hidden stands as it did at first
    animator->SetEnabled(false);
    spriteRenderer->color = {};
}

void DropItemContainerBehaviour::Initialize(BaseChip, FieldView& shown) {
    field = &shown;
    spriteRenderer->sprite = field->GetDropItemSprite();
}
void DropItemContainerBehaviour::OnUpdate() {
    const Point at = field->Grid().WorldToField(object().WorldPosition());
    if (auto* board = field->FindField(); board && board->Contains(at))
        arrow->SetLocalAngles({0, 0, GetDefaultRotation(board->Cells[at].Direction)});
}

void AccessoryBehaviour::Initialize(BaseChip chip, FieldView& field) {
    spriteRenderer->sprite = field.GetChipSprites(chip).accessory;
}

void ColorBottleBehaviour::Initialize(BaseChip chip, FieldView& field) {
    SetTint(field.ChipLooks().GetColorBottleColor(chip.type));
    SetValue(0);
}
void ColorBottleBehaviour::SetValue(float value) {
    fillSprite->Tweak(
        [&](PropertyBlock& p) { p.SetFloat("_Fill", value > 0 ? low + (high - low) * std::min(value, 1.0f) : 0); });
}

void BarrierPart::Hit(const Match3::Barrier& newBarrier) {
    Init(newBarrier);
    animator->SetTrigger("Hit");
}

}
