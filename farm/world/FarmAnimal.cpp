/*
 * Changes the record of one animal and tells others about it: the setters write into the state and
 * raise OnStateModified. A completed wish raises the level, informs triggers, narrative and
 * analytics, and then asks for the next wish. The animal holds a wish from its injection on, an
 * empty one at first.
 */
#include "farm/world/FarmAnimal.h"
#include "farm/world/EmptyWish.h"
#include "farm/world/FarmSettings.h"
#include "farm/world/NarrativeEvent.h"
#include "match3/flow/IMatch3Lives.h"
#include "services/Analytics.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Farm {

using Triggers::TriggerEvents;

void FarmAnimal::OnInjected() { UnforceToWish(); }

bool FarmAnimal::IsFullyUpgraded() const { return state.Level >= settings->animalLevels - 1; }

void FarmAnimal::Report(const char* action, const std::string& name) const {
    analytics->LogEvent(AnalyticsWords::FarmCategory, AnalyticsWords::AnimalType, name, action, 0,
        FarmInfo{Engine::ToText(state.Type), state.Name, action, state.Level});
}

int FarmAnimal::CompleteWish() {
    Upgrade();
    OnStateModified();
    UpdateWish();
    return settings->wishMoney;
}

void FarmAnimal::Upgrade() {
    static constexpr int highestLevel = 2;
    // From 0 to 1 to 2, then it stays at 2; what follows runs on each call, also then.
    state.Level = std::min(state.Level + 1, highestLevel);
    triggers->NotifyEventHappened(TriggerEvents::animal_upgraded);
    if (IsFullyUpgraded())
        triggers->NotifyEventHappened(TriggerEvents::animal_upgraded_full);
    OnUpgraded(*this);
    OnStateModified();
    if (narrative)
        narrative->HandlePreviewAnimalEvent(
            IsFullyUpgraded() ? Narrative::AnimalAction::Upgrade_2 : Narrative::AnimalAction::Upgrade_1, state.Type);
    Report(AnalyticsWords::UpgradeAction, state.Name);
}

void FarmAnimal::ForceToWish(std::shared_ptr<Wishes::Wish> other) {
    wish = std::move(other);
    OnWishChanged();
}

void FarmAnimal::UnforceToWish() {
    auto none = std::make_shared<Wishes::EmptyWish>();
    // ForceToWish raises its event at once, so the empty wish must be complete before it is handed
    // over.
    none->SetWorld(core->world());
    core->BuildUp(*none);
    ForceToWish(std::move(none));
}

void FarmAnimal::UpdateWish() {
    if (wishes)
        ForceToWish(wishes->GetWishOfAnimal(state.Type));
}

void FarmAnimal::SetName(const std::string& name) {
    // The old name goes into the report beside the record, which already holds the new one.
    auto old = std::exchange(state.Name, name);
    Report(AnalyticsWords::RenameAction, old);
    OnStateModified();
}

void FarmAnimal::SetAccessory(const std::string& key) {
    state.Accessory = key;
    if (std::ranges::find(state.PurchasedAccessories, key) == state.PurchasedAccessories.end())
        state.PurchasedAccessories.push_back(key);
    OnStateModified();
}

void FarmAnimal::SetHeart(bool has) {
    state.HasHeart = has;
    OnStateModified();
}

void FarmAnimal::ApplyHeart() {
    if (lives)
        lives->SetLives(lives->Lives() + 1);
    // The heart is used up even if there are no lives to add to.
    DeactivateHeart();
}

}
