#include "match3/view/ChipParts.h"
#include "match3/view/FieldView.h"

namespace Bramblewick::Match3::View {

static void ResetPlacement(SceneObject& o) {
    o.SetLocalPosition(Vec3(0));
    o.SetLocalRotation(Quat(1, 0, 0, 0));
    o.SetLocalScale(Vec3(1));
}

// ---- What all animated parts share ----

void AbstractChipBehaviour::OnAwake() { defaultSortingOrder = spriteRenderer->order; }
void AbstractChipBehaviour::OnGetFromObjectPool() {
    animator->SetEnabled(true);
    animator->Rebind();
}
void AbstractChipBehaviour::OnPutIntoObjectPool() {
    RestoreOrderInLayer();
    animator->Rebind();                         // whatever an animation has moved, coloured or hidden stands as it did at first
    animator->SetEnabled(false);
}

// ---- The body ----

void ContainerBehaviour::OnAwake() {
    Super::OnAwake();
    for (auto& r : additionalRenderers) usual.push_back({r->order, r->object().ActiveSelf()});
}
void ContainerBehaviour::Initialize(BaseChip chip, FieldView& field) { spriteRenderer->sprite = field.GetChipSprites(chip).main; }
void ContainerBehaviour::MoveUpOrderInLayer() {
    Super::MoveUpOrderInLayer();
    for (auto& r : additionalRenderers) r->order += sortingOrderShift;
}
void ContainerBehaviour::MoveDownOrderInLayer() {
    Super::MoveDownOrderInLayer();
    for (auto& r : additionalRenderers) r->order -= sortingOrderShift;
}
void ContainerBehaviour::RestoreOrderInLayer() {
    Super::RestoreOrderInLayer();
    for (std::size_t i = 0; i < usual.size(); ++i) additionalRenderers[i]->order = usual[i].order;
}
void ContainerBehaviour::SetOrderInLayer(int value) {
    Super::SetOrderInLayer(value);
    for (auto& r : additionalRenderers) r->order = value;
}
void ContainerBehaviour::OnPutIntoObjectPool() {
    Super::OnPutIntoObjectPool();
    spriteRenderer->color = {};
    spriteRenderer->SetEnabled(true);
    for (std::size_t i = 0; i < usual.size(); ++i) additionalRenderers[i]->object().SetActive(usual[i].active);
}

// ---- Accessories ----

void AccessoryBehaviour::Initialize(BaseChip chip, FieldView& field) {
    auto& accessory = field.GetChipSprites(chip).accessory;
    if (accessory) spriteRenderer->sprite = accessory;
    object().SetActive(bool(accessory));
}
void AccessoryBehaviour::OnGetFromObjectPool() {
    ResetPlacement(object());
    spriteRenderer->color = {};
    object().SetActive(false);
    Super::OnGetFromObjectPool();
}
void DropItemAccessoryBehaviour::Initialize(BaseChip, FieldView&) { object().SetActive(true); }

// ---- Drop items ----

void DropItemContainerBehaviour::Initialize(BaseChip, FieldView& field) { spriteRenderer->sprite = field.GetDropItemSprite(); }
void DropItemContainerBehaviour::OnPutIntoObjectPool() {
    Super::OnPutIntoObjectPool();
    spriteRenderer->color = {};
    spriteRenderer->SetEnabled(true);
}

// ---- The layer over a chip ----

void BarrierPart::Hit(const Match3::Barrier& newBarrier) {
    Init(newBarrier);
    animator->SetTrigger("Hit");
}

}
