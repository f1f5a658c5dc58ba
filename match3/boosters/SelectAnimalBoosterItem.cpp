#include "match3/boosters/SelectAnimalBoosterItem.h"
#include "framework/core/Tools.h"
#include "match3/boosters/AnimalBoosters.h"
#include "match3/boosters/AnimalBoosterSettings.h"
#include "match3/boosters/BoosterInventory.h"
#include "text/Strings.h"
#include "text/TextInitializer.h"
#include "ui/Bubble.h"
#include "ui/elements/Indicators.h"
#include "ui/TutorialTarget.h"

namespace Bramblewick::Match3 {

using enum AnimalItemState;

static bool Has(InteractionMode mode, InteractionMode part) { return int(mode) & int(part); }

void SelectAnimalBoosterItem::Initialize(InitializeInfo given) {
    info = std::move(given);
    auto& pictures = settings->IconsOf(info.booster.Type);
    icon->sprite = pictures.icon;
    boosterIcon->sprite = pictures.boosterIcon;
    imageTimerOverlay->sprite = pictures.overlay;
    headerText->Show(KeyFor("animal_booster_header_", info.booster.Archetype));
    abilityText->Show(info.booster.Unlocked ? KeyFor("animal_ability_description_", info.booster.Archetype)
                                            : "animal_booster_locked_popup");
    for (auto& [object, name] : {std::pair{tutorialFrame.get(), &info.tutorialFrameName},
             std::pair{tutorialButton.get(), &info.tutorialButtonName}})
        if (auto* target = object ? object->GetComponent<TutorialTarget>() : nullptr)
            target->SetName(*name);
    card->onClick.Add(this, [this] { OnTap(&ItemState::isCardInteractable); });
    button->onClick.Add(this, [this] { OnTap(&ItemState::isButtonInteractable); });
    animator->SetFloat("Offset", world().random.Range(0.0f, 1.0f));  // equal cards don't move in step
    UpdateState();
}

AnimalItemState SelectAnimalBoosterItem::CurrentState() {
    if (currentState)
        return *currentState;
    auto type = info.booster.Type;
    currentState = !info.booster.Unlocked                  ? Locked
        : !animals->CouldUseAnimal(info.booster.Archetype) ? Cooldown
        : type == info.getSelectedBooster()                ? Selected
        : animals->UnlockedAnimalBoosters.erase(type)      ? JustUnlocked
        : animals->RechargedAnimalBoosters.erase(type)     ? JustRecharged
                                                           : Ready;
    return *currentState;
}

const SelectAnimalBoosterItem::ItemState* SelectAnimalBoosterItem::Row() {
    auto found = std::ranges::find(ItemStates, CurrentState(), &ItemState::state);
    return found == ItemStates.end() ? nullptr : &*found;
}

void SelectAnimalBoosterItem::UpdateState() {
    auto* row = Row();
    if (!row)
        return;
    cardImage->sprite = row->cardSprite;
    buttonImage->sprite = row->buttonSprite;
    picked->SetActive(row->isPicked);
    for (auto& part : grayscaleComponents)
        part->SetGrayscale(row->isGrayscale);
    button->interactable = row->isButtonInteractable != InteractionMode::Inactive;
    card->interactable = row->isCardInteractable != InteractionMode::Inactive;

    auto timer = animals->GetAnimalTimer(info.booster.Archetype);
    bool rests = row->isTimerIconVisible && timer;
    timerOverlay->SetActive(rests);
    imageTimerOverlay->object().SetActive(rests);
    abilityText->object().SetActive(!rests);
    if (rests) {
        timerText->SetText(Tools::GetTimeString(Strings::Of(world()), timer->RemainingTimeSpan()));
        imageTimerOverlay->fillAmount = timer->Progress();
    }

    bool isLong = row->buttonState == AnimalItemButton::LongText;
    auto& buttonText = isLong ? *buttonTextWide : *buttonTextShort;
    buttonText.style.outlineColor = row->buttonOutline;
    buttonText.SetText(GetText(false));
    buttonTextWide->object().SetActive(isLong);
    buttonTextShort->object().SetActive(!isLong);
    buttonCoinImage->SetActive(row->buttonState == AnimalItemButton::TextWithCoins);
    buttonLockImage->SetActive(row->buttonState == AnimalItemButton::TextWithLock);

    counterRoot->SetActive(row->isCountIconVisible);
    auto& strings = Strings::Of(world());
    counter->SetText(info.booster.IsFree
            ? strings.Get("animal_booster_free")
            : strings.Get("animal_booster_count", inventory->GetBoosterCount(info.booster.Type)));
    if (!row->staticTriggerName.empty())
        animator->SetTrigger(row->staticTriggerName);
}

std::string SelectAnimalBoosterItem::GetText(bool forPopup) {
    auto& strings = Strings::Of(world());
    switch (CurrentState()) {
    case Locked: return strings.Get(forPopup ? "animal_booster_locked_popup" : "animal_booster_locked");
    case Cooldown:
        return strings.Get(
            "animal_booster_restore", animals->GetAnimalBoosterResetCooldownCost(info.booster.Archetype));
    case Selected: return strings.Get("animal_booster_deselect");
    default: return strings.Get("animal_booster_select");
    }
}

void SelectAnimalBoosterItem::OnTap(InteractionMode ItemState::* mode) {
    auto* row = Row();
    if (!row)
        return;
    if (Has(row->*mode, InteractionMode::Interactable))
        info.onTap(row->state);
    if (Has(row->*mode, InteractionMode::Animated) && !row->tapTriggerName.empty())
        animator->SetTrigger(row->tapTriggerName);
    if (Has(row->*mode, InteractionMode::Popup))
        popup->CreateBuilder().SetText(GetText(true)).SetLifetime(5).Show();
}

}
