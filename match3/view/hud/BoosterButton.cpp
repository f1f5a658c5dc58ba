#include "match3/view/hud/BoosterButton.h"
#include "engine/anim/Tween.h"
#include "match3/boosters/BoosterGraphicSettings.h"
#include "match3/boosters/BoosterInventory.h"

namespace Bramblewick::Match3::View {

void BoosterButton::Lock(bool lock) {
    button->object().SetActive(!lock);
    lockedButton->object().SetActive(lock);
    SetSelected(false);
    SetHint(false);
}

void BoosterButton::Show(BoosterType type, int owned, bool isFree) {
    free->type = type;
    free->UpdateInfo();
    image->sprite = graphics->GetBoosterSprite(type);
    count->object().parent()->SetActive(owned > 0);
    count->SetText(std::to_string(owned));
    add->SetActive(owned < 1 && !isFree);
}

void BoosterButton::SetSelected(bool selected) { glow->SetActive(selected); }
void BoosterButton::SetHint(bool shown) { hint->SetActive(shown); }

void BoosterButton::Refuse() {
    auto& picture = image->object();
    Engine::Tween::KillAll(picture, true);
    Engine::Tween::PunchRotation(picture, {0, 0, 18}, 0.4f, 5, 1);
}

void FreeBooster::OnAwake() {
    boosterInventory->OnFreeBoostersChanged.Add(this, [this] { UpdateInfo(); });
    UpdateInfo();
}

void FreeBooster::UpdateInfo() { boosterFree->SetActive(boosterInventory->IsFree(type)); }

}
