#include "match3/boosters/BoostersSection.h"
#include "match3/boosters/AnimalBoosters.h"
#include "match3/boosters/AnimalBoosterSettings.h"
#include "match3/boosters/BoosterGraphicSettings.h"
#include "match3/boosters/BoosterInventory.h"
#include "match3/boosters/BoosterShop.h"
#include "match3/boosters/PlayedLevel.h"
#include "match3/mechanics/Match3Loader.h"
#include "services/FeatureManager.h"
#include "text/Strings.h"
#include "ui/Bubble.h"

namespace Bramblewick::Match3 {

using namespace Engine;

// The slots' boosters, for those that the level doesn't offer yet.
static constexpr BoosterType slotBoosters[] = {
    BoosterType::PassiveLineBombs, BoosterType::PassiveAOEBombs, BoosterType::PassiveColorBombs};

static bool Contains(const std::vector<BoosterType>& list, BoosterType type) {
    return std::ranges::find(list, type) != list.end();
}

void BoosterSlot::Show(Look look, const SpriteRef& picture, const std::string& text) {
    button->normalSprite = face->sprite = look == Look::Selected ? selectedSprite
        : look == Look::Locked                                   ? lockedSprite
                                                                 : slotSprite;
    image->sprite = picture;
    image->object().SetActive(look != Look::Locked);
    lockImage->SetActive(look == Look::Locked);
    lockText->SetText(text);
    addImage->SetActive(look == Look::Empty);
    checkImage->SetActive(look == Look::Selected);
    count->object().parent()->SetActive(look == Look::Owned);
    count->SetText(text);
}

void BoostersSectionBehaviour::OnAwake() {
    for (std::size_t i = 0; i < boosterButtons.size(); ++i)
        boosterButtons[i]->button->onClick.Add(this, [this, i] { BoosterClick(i); });
    animalBooster->button->onClick.Add(this, [this] { ShowAnimalBoosterDialog(); });
    boosterInventory->OnFreeBoostersChanged.Add(this, [this] {  // a lesson gives one
        if (object().ActiveInHierarchy())
            UpdateSlots();
    });
}

std::vector<BoosterType>& BoostersSectionBehaviour::Selected() { return level->selectedBoosters; }
const std::vector<BoosterType>& BoostersSectionBehaviour::Offered() const {
    return level->CurrentStage()->boosters.passiveBoosters;
}

bool BoostersSectionBehaviour::IsOwned(BoosterType type) const {
    return boosterInventory->HasBooster(type) || boosterInventory->IsFree(type);
}

bool BoostersSectionBehaviour::ShowBoosters() {
    level = match3Controller->StartedLevel();
    bool any = level && level->CurrentStage() && !Offered().empty();
    object().SetActive(any);
    if (!any)
        return false;
    std::erase_if(Selected(), [this](auto type) { return !Contains(Offered(), type) || !IsOwned(type); });
    UpdateSlots();
    UpdateAnimalBooster();
    StopRoutine(births);
    births = StartRoutine(ShowBirths());
    return true;
}

Routine BoostersSectionBehaviour::ShowBirths() {
    for (auto& slot : boosterButtons)
        slot->animator->Play("Hidden");
    animalBooster->animator->Play("Hidden");
    for (auto& slot : boosterButtons) {
        co_await RealSeconds{0.1f};
        slot->animator->Play("booster_anim_birth");
    }
    co_await RealSeconds{0.1f};
    animalBooster->animator->Play(
        level->SelectedAnimalBooster == BoosterType::None && animals->IsAnyAnimalBoosterReadyToUse()
            ? "BoosterPhraseHighlight"
            : "booster_anim_birth");
}

void BoostersSectionBehaviour::UpdateSlots() {
    using Look = BoosterSlot::Look;
    for (std::size_t i = 0; i < boosterButtons.size(); ++i) {
        auto& slot = *boosterButtons[i];
        if (i >= Offered().size()) {
            int unlockLevel = boosterShop->GetBoosterUnlockLevel(slotBoosters[i]);
            slot.Show(Look::Locked, {}, Strings::Of(world()).Get("start_level_level", unlockLevel));
            continue;
        }
        auto type = Offered()[i];
        int owned = boosterInventory->GetBoosterCount(type) + boosterInventory->IsFree(type);
        slot.Show(Contains(Selected(), type) ? Look::Selected
                : owned                      ? Look::Owned
                                             : Look::Empty,
            settingsGraphic->GetBoosterSprite(type), std::to_string(owned));
    }
}

void BoostersSectionBehaviour::BoosterClick(std::size_t i) {
    lockedPopup->Hide();
    if (i >= Offered().size()) {
        boosterButtons[i]->animator->Play("BoosterNotAvailable");
        lockedPopup->CreateBuilder()
            .SetText(Strings::Of(world()).Get(
                "start_level_window_locked_booster_popup", boosterShop->GetBoosterUnlockLevel(slotBoosters[i])))
            .SetOwnerTransform(&boosterButtons[i]->object())
            .SetLifetime(5)
            .Show();
        return;
    }
    auto type = Offered()[i];
    if (IsOwned(type))
        return Toggle(type);
    boosterShop->ShowBoosterPackBuyWindow(boosterShop->GetBoosterPackType(type), {this, [this, type] {
                                                                                      if (!Contains(Selected(), type))
                                                                                          Toggle(type);
                                                                                  }});
}

void BoostersSectionBehaviour::Toggle(BoosterType type) {
    if (!std::erase(Selected(), type))
        Selected().push_back(type);
    UpdateSlots();
}

// ---- the animal ----

void BoostersSectionBehaviour::UpdateAnimalBooster() {
    bool enabled = feature->IsFeatureEnabled(Feature::AnimalBoosters);
    animalBooster->object().SetActive(enabled);
    row->spacing.x = enabled ? gapWithAnimal : gap;
    row->object().SetLocalScale(enabled ? Vec3(1) : Vec3(1.2f, 1.2f, 1));
    animalBoosterBanner->SetActive(enabled && !animals->UnlockedAnimalBoosters.empty());
    if (!enabled)
        return;
    auto type = level->SelectedAnimalBooster;
    bool chosen = type != BoosterType::None;
    animalBooster->Show(chosen ? BoosterSlot::Look::Selected : BoosterSlot::Look::Empty,
        chosen ? animalSettings->IconsOf(type).icon : animalBoosterEmptyIcon, "");
    animalBooster->image->saturation = chosen ? 1 : 0;
    animalBooster->image->color.a = chosen ? 1.0f : 0.4f;
}

void BoostersSectionBehaviour::ShowAnimalBoosterDialog() {
    animals->ShowAnimalBoosters({this, [this] { UpdateAnimalBooster(); }});
}

}
