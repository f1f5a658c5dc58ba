/*
 * Links the grown animals of the farm to the boosters they bring. A growing animal unlocks its
 * booster or shortens a running rest; StartAnimalCooldown begins a rest, and a timer, a payment or
 * a returned booster ends it through EndCooldown. The rests live in the inventory's saved data, so
 * changes to them are followed by inventory->Save(), while the list of kinds is rebuilt from the
 * farm. Nothing here may touch that data before the inventory reports that it is ready, except the
 * lookups that test for it.
 */
#include "match3/boosters/AnimalBoosters.h"
#include "economy/Wallet.h"
#include "match3/boosters/AnimalBoosterSettings.h"
#include "match3/boosters/BoosterInventory.h"
#include "match3/boosters/BoosterSettings.h"
#include "match3/boosters/PlayedLevel.h"
#include "match3/boosters/SelectAnimalBoosterWindow.h"
#include "match3/mechanics/Match3Loader.h"
#include "services/AnalyticsVocabulary.h"
#include "services/FeatureManager.h"
#include "triggers/TriggerSystem.h"
#include "ui/FarmViewEvents.h"
#include "ui/UiManager.h"

namespace Bramblewick::Match3 {

using std::chrono::hours;

static bool Contains(const std::vector<AnimalArchetype>& list, AnimalArchetype kind) {
    return std::ranges::find(list, kind) != list.end();
}

// Searches only the kinds given, so a booster whose animal isn't among them yields None.
static AnimalArchetype KindOf(const std::vector<AnimalArchetype>& kinds, BoosterType type) {
    auto found = std::ranges::find(kinds, type, ToBoosterType);
    return found == kinds.end() ? AnimalArchetype::None : *found;
}

void AnimalBoosters::OnInjected() {
    // Init reads the saved rests, so it waits for the inventory's data.
    inventory->onReady.Add(this, [this] { Init(); });
    inventory->onGivenBack.Add(this, [this](BoosterType type) { DropAnimalCooldown(type); });
}

void AnimalBoosters::Init() {
    UpdateKinds();
    // The first UpdateKinds compares with an empty list and so marks every kind as new.
    UnlockedAnimalBoosters.clear();  // these aren't new
    if (farm)
        farm->onGrown.Add(this, [this](const GrownAnimals::Animal& animal) { OnAnimalGrown(animal); });
    auto& resting = inventory->Data()->animalBoosterCooldowns;
    // Entries without a timer go first, as the loop below dereferences each one.
    std::erase_if(resting, [](auto& entry) { return !entry.second; });
    for (auto& [kind, timer] : resting) {
        // The callback is attached anew to each saved timer, the same one that StartAnimalCooldown
        // gives to a fresh timer.
        timers->RestoreTimer(timer, [this] { EndFinishedCooldowns(); });
        timer->KeepLength();
    }
    timers->Start();
    CountCooldowns();
}

// ---- the farm ----

void AnimalBoosters::UpdateKinds() {
    // Takes the old list for the comparison below and leaves kinds empty, which is also the result
    // when there is no farm.
    auto before = std::exchange(kinds, {});
    if (!farm)
        return;
    for (auto& animal : farm->GetGrown())
        if (ToBoosterType(animal.kind) != BoosterType::None && !Contains(kinds, animal.kind))
            kinds.push_back(animal.kind);
    for (auto kind : kinds)
        if (!Contains(before, kind))
            UnlockedAnimalBoosters.insert(ToBoosterType(kind));
}

void AnimalBoosters::OnAnimalGrown(const GrownAnimals::Animal& animal) {
    auto type = ToBoosterType(animal.kind);
    if (type == BoosterType::None)
        return;
    // The gift and the window come only while the booster is still locked. Further animals of the
    // kind skip this and can only shorten a rest.
    if (!inventory->IsBoosterUnlocked(type)) {
        inventory->AddBooster(type, boosterSettings->GetBoosterCountApply(type), Locations::Farm);
        if (farmViewEvents && features->IsFeatureEnabled(Feature::AnimalBoosters))  // else a lesson tells of them later
            farmViewEvents->AddEvent(std::make_unique<Farm::ShowDialogWindowEvent>(
                Callback<Callback<>>{
                    // The kind is copied into the callback, because the event runs later, when the
                    // animal referred to here may be gone.
                    this, [this, kind = animal.kind](Callback<> done) { ShowUnlockWindow(kind, done); }},
                settings->UnlockViewEventPriority, 1.5f));
    }
    UpdateKinds();
    auto resting = inventory->Data()->animalBoosterCooldowns.find(animal.kind);
    if (animal.isEventAnimal || resting == inventory->Data()->animalBoosterCooldowns.end())
        return;
    // Its whole length stays as it was: the price to end it follows the share that is left.
    resting->second->endTime = resting->second->endTime - hours(settings->cooldownDecreaseHours);
    inventory->Save();
}

// ---- rests ----

bool AnimalBoosters::CouldUseAnimal(AnimalArchetype kind) const {
    auto timer = GetAnimalTimer(kind);
    // A finished timer counts as awake even while its entry waits for EndFinishedCooldowns to
    // remove it.
    return !timer || timer->Finished();
}

bool AnimalBoosters::IsAnyAnimalBoosterReadyToUse() const {
    // False when no kind is on the farm.
    return std::ranges::any_of(kinds, [this](auto kind) { return CouldUseAnimal(kind); });
}

std::shared_ptr<const TimerData> AnimalBoosters::GetAnimalTimer(AnimalArchetype kind) const {
    auto* state = inventory->Data();
    // Before the data is loaded there is no timer, so CouldUseAnimal answers true.
    if (!state)
        return nullptr;
    auto found = state->animalBoosterCooldowns.find(kind);
    return found == state->animalBoosterCooldowns.end() ? nullptr : found->second;
}

AnimalArchetype AnimalBoosters::GetFirstCooldownedAnimal() const {
    auto found = std::ranges::find_if(kinds, [this](auto kind) { return !CouldUseAnimal(kind); });
    return found == kinds.end() ? AnimalArchetype::None : *found;
}

// The first grown animal gives the full rest and each further one takes hours off. With 24 hours,
// a decrease of 4 and three animals it is 24 - 2 * 4 = 16; the result never falls below 0. The
// farm must be present.
TimeSpan AnimalBoosters::GetAnimalBoosterCooldown(AnimalArchetype kind) const {
    auto helpers = std::ranges::count_if(
        farm->GetGrown(), [&](auto& animal) { return animal.kind == kind && !animal.isEventAnimal; });
    auto more = std::max<int>(int(helpers) - 1, 0);
    return hours(std::max(settings->cooldownHours - more * settings->cooldownDecreaseHours, 0));
}

bool AnimalBoosters::StartAnimalCooldown(BoosterType type) {
    auto kind = KindOf(kinds, type);
    if (kind == AnimalArchetype::None)
        return false;
    // A reference into the map: a kind that hasn't rested gets an empty entry here, filled two
    // lines below. A timer already there is taken from the manager before it is replaced, so its
    // callback doesn't stay behind.
    auto& timer = inventory->Data()->animalBoosterCooldowns[kind];
    timers->RemoveTimer(timer);
    timer = timers->CreateTimer(GetAnimalBoosterCooldown(kind), [this] { EndFinishedCooldowns(); });
    inventory->Save();
    CountCooldowns();
    return true;
}

// Runs when the inventory has already put the booster back, hence no recharge, which would add
// more on top. It returns straight after EndCooldown, because that erases the entry the loop
// stands on.
void AnimalBoosters::DropAnimalCooldown(BoosterType type) {
    for (auto& [kind, timer] : inventory->Data()->animalBoosterCooldowns)
        if (ToBoosterType(kind) == type)
            return EndCooldown(kind, false);
}

void AnimalBoosters::EndFinishedCooldowns() {
    // The timers share one callback that doesn't say which has ended, so all are looked at. The
    // kinds are collected first, since EndCooldown erases from the map.
    std::vector<AnimalArchetype> finished;
    for (auto& [kind, timer] : inventory->Data()->animalBoosterCooldowns)
        if (timer->Finished())
            finished.push_back(kind);
    for (auto kind : finished)
        EndCooldown(kind, true);
}

// The animals needn't be on the farm any more: what is saved is always settled.
void AnimalBoosters::EndCooldown(AnimalArchetype kind, bool recharge) {
    auto& resting = inventory->Data()->animalBoosterCooldowns;
    // Without an entry nothing happens, so a second call can't recharge twice.
    auto found = resting.find(kind);
    if (found == resting.end())
        return;
    // The timer leaves the manager before the erase, after which found is no longer valid.
    timers->RemoveTimer(found->second);
    resting.erase(found);
    auto type = ToBoosterType(kind);
    if (recharge)
        inventory->AddBooster(type, boosterSettings->GetAnimalBoosterRechargeCount(type), Locations::Farm);
    inventory->Save();
    RechargedAnimalBoosters.insert(type);
    CountCooldowns();
}

void AnimalBoosters::CountCooldowns() {
    triggers->SetIntParameter(Triggers::TriggerIntParameters::animal_boosters_with_cooldown,
        int(inventory->Data()->animalBoosterCooldowns.size()));
}

// ---- ending a rest ----

int AnimalBoosters::GetAnimalBoosterResetCooldownCost(AnimalArchetype kind) const {
    if (CouldUseAnimal(kind))
        return 0;
    int step = settings->cooldownResetStepCost;
    int steps = step ? settings->cooldownResetCost / step : 0;
    int price = step * int(std::min(GetAnimalTimer(kind)->Progress(), 1.0f) * float(steps));
    return price > 0 ? price : settings->cooldownResetMinCost;
}

void AnimalBoosters::TryResetAnimalCooldown(AnimalArchetype kind, bool resetForFree, Callback<> done) {
    if (CouldUseAnimal(kind))
        return;  // it has woken up meanwhile: nothing to pay for
    int price = resetForFree ? 0 : GetAnimalBoosterResetCooldownCost(kind);
    if (!wallet->IsSpendCoins(price))
        return wallet->ShowMiniBank(price, {this, [=, this](bool bought) {
                                                if (bought)
                                                    TryResetAnimalCooldown(kind, false, done);
                                            }});
    if (price > 0)
        wallet->SpendDiamonds(price, Locations::BoosterShop, {}, true);
    EndCooldown(kind, true);
    done();
}

void AnimalBoosters::ResetAllCooldowns() {
    // Goes over kinds and not over the map of rests, which EndCooldown changes.
    for (auto kind : kinds)
        TryResetAnimalCooldown(kind, true, {});
}

// ---- windows ----

void AnimalBoosters::ShowAnimalBoosters(Callback<> onClose) {
    auto level = match3 ? match3->StartedLevel() : nullptr;
    SelectAnimalBoosterWindow::Data data;
    for (auto kind : kinds) {
        auto type = ToBoosterType(kind);
        // The animal a lesson has chosen for this level is offered free, whatever the inventory
        // says.
        bool given = level && level->IsTutorialAnimalBooster && level->SelectedAnimalBooster == type;
        data.BoosterList.push_back(
            {.Archetype = kind, .Type = type, .Unlocked = true, .IsFree = given || inventory->IsFree(type)});
    }
    // Kinds that live on the farm without a grown animal follow at the end, without the Unlocked
    // mark.
    if (farm)
        for (auto kind : farm->KindsOfActiveFarm())
            if (!Contains(kinds, kind))
                data.BoosterList.push_back({.Archetype = kind, .Type = ToBoosterType(kind)});
    data.SelectedAnimalBooster = level ? level->SelectedAnimalBooster : BoosterType::None;
    // The choice is written directly into the started level; without one it has no effect.
    data.SelectAnimalBooster = {this, [level](BoosterType type) {
                                    if (level)
                                        level->SelectedAnimalBooster = type;
                                }};
    data.TryResetAnimalCooldown = {
        this, [this](AnimalArchetype kind, Callback<> done) { TryResetAnimalCooldown(kind, false, done); }};
    uiManager->ShowDialogWindow("SelectAnimalBoosterWindow",
        {.Data = std::move(data), .CloseOnClick = true, .OnCloseCallback = std::move(onClose)}, TargetDialog::CURRENT);
    triggers->NotifyEventHappened(Triggers::TriggerEvents::animal_booster_window_opened);
}

// Announced boosters share this saved set with the interaction lessons and are told apart by their
// description keys. Changing a key in the settings makes its booster count as not announced.
static constexpr auto announced = Triggers::TriggerSetParameters::used_interaction_tutorials;

AnimalBoosterUnlockViewData AnimalBoosters::Announcement(AnimalArchetype kind) const {
    auto& rows = settings->UnlockViewData;
    auto found = std::ranges::find(rows, kind, &AnimalBoosterUnlockViewData::Archetype);
    return found == rows.end() ? AnimalBoosterUnlockViewData{} : *found;
}

bool AnimalBoosters::IsAnnounced(AnimalArchetype kind) const {
    return triggers->IsContainedInSet(announced, Announcement(kind).DescriptionKey);
}

void AnimalBoosters::ShowUnlockWindow(AnimalArchetype kind, Callback<> onClose) {
    auto announcement = Announcement(kind);
    // Marked when the window is opened, not when it is closed.
    triggers->AddToSet(announced, announcement.DescriptionKey);
    uiManager->ShowDialogWindow(settings->UnlockWindowKey,
        {.Data = announcement, .CloseOnClick = true, .OnCloseCallback = std::move(onClose)}, TargetDialog::CURRENT);
}

}
