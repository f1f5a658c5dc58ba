/*
 * Decides which animals are on sale, why one can't be had, and carries out the purchase.
 * PrepareShopAnimals builds the list from the derived shop's table and leaves out what the saved
 * record names as bought. BuyAnimal adds to that record, so a bought animal drops out when the
 * list is next prepared. StatusOf works out the lock reasons afresh on each request, as money,
 * space and open farms change.
 */
#include "farm/view/billboard/BaseShopController.h"
#include "farm/view/billboard/ShopPanel.h"
#include "farm/world/Board.h"
#include "farm/world/NarrativeEvent.h"
#include "framework/core/PlayerState.h"
#include "framework/core/SagaInfo.h"
#include "triggers/TriggerSystem.h"

namespace Bramblewick::Farm::Shop {

using namespace Engine;
using Settings::FarmShopSettings;
using Triggers::TriggerBoolParameters;
using Triggers::TriggerIntParameters;

void BaseShopController::OnInjected() {
    DataController::OnInjected();
    FollowMigrations(*migrationEvents);
    AddMigration("Migration_1_0_2_BeforeStart", [this] { Reset(); });
    AddMigration("Migration_1_0_2_Complete", [this] { FillFromFarm(); });
    AddMigration("Migration_1_1_0_Start", [this] {
        // At level 3 or above the record stays as it is; at 2 or below it is wiped and saved at
        // once.
        if (saga->ProceedLevel() > 2)
            return;
        Reset();
        Save();
    });
}

void BaseShopController::FillFromFarm() {
    auto stored = storage->GetIfSound<Lodestar::DataContainer<Farm::Info::FarmAggregatorState>>("farm");
    if (!Data())
        Reset();
    // The container can exist without a state, so both are checked. Only the current farm's
    // animals are read.
    if (stored && stored->state)
        for (auto& animal : stored->state->farms[stored->state->currentFarm].animals)
            if (GetArchetype(animal.Type) != Farm::Info::AnimalArchetype::Dog && !IsAnimalBought(animal.Type))
                Data()->animals.push_back(animal.Type);
    Save();
}

bool BaseShopController::IsAnimalBought(AnimalType type) const {
    return Data() && std::ranges::find(Data()->animals, type) != Data()->animals.end();
}

bool BaseShopController::IsFarmOpen(Settings::Source source) const {
    return !FarmShopSettings::IsFarmSource(source) || farms->IsFarmUnlocked(ToText(source));
}

// ---- what is for sale ----
void BaseShopController::PrepareShopAnimals(bool initialPrepare) {
    animals.clear();
    newAnimals.clear();
    for (auto& entry : ShopAnimals()) {
        if (IsAnimalBought(entry.Type))
            continue;
        // An animal made earlier is used again. The lists hold plain pointers into made, and these
        // stay valid when the vector grows, since only the unique_ptrs move.
        auto known = std::ranges::find(made, entry.Type, [](auto& animal) { return animal->Type(); });
        if (known == made.end())
            known = made.insert(known, std::make_unique<ShopAnimal>(*this, entry));
        animals.push_back(known->get());
        if (!Has((*known)->LockStatus(), ShopLockStatus::HardLocked))
            newAnimals.insert(entry.Type);
    }
    // The first preparation, from Init, never counts as news.
    hasNewAnimals = !initialPrepare && !newAnimals.empty();
}

bool BaseShopController::HasNewAnimals() {
    PrepareShopAnimals(false);
    return hasNewAnimals;
}

// Gives nothing unless at least one animal has no lock reason at all. Then it returns the new
// types not yet notified: with A and B new and A notified, B. Both sets are sorted, as
// set_difference requires.
std::vector<BaseShopController::AnimalType> BaseShopController::AnimalsThatCanBeNotified() {
    PrepareShopAnimals(false);
    std::vector<AnimalType> unknown;
    if (std::ranges::any_of(animals, [](auto* animal) { return animal->LockStatus() == ShopLockStatus::Unlocked; }))
        std::ranges::set_difference(newAnimals, notifiedAnimals, std::back_inserter(unknown));
    return unknown;
}

// Reasons add up: an animal that is too dear while the farm is full gets both NotEnoughMoney and
// NotEnoughPlace. Space only matters while the player is in the farm.
ShopLockStatus BaseShopController::StatusOf(const ShopAnimal& animal) const {
    auto status = ShopLockStatus::Unlocked;
    auto set = [&](bool holds, ShopLockStatus reason) {
        if (holds)
            status = status | reason;
    };
    set(IsAnimalBought(animal.Type()), ShopLockStatus::AlreadyBought);
    set(!HaveEnoughResourceToBuy(animal), ShopLockStatus::NotEnoughMoney);
    set(playerState->InFarm() && !farm->HasFreeSpaceForNewAnimal(), ShopLockStatus::NotEnoughPlace);
    set(!IsFarmOpen(animal.ShopData().Source), ShopLockStatus::NoUnlockedFarm);
    set(billboard->IsLockAnimalByArea(animal.Type()), ShopLockStatus::BlockerWasNotUnlocked);
    return status;
}

// Payment, animal and record are written in the same frame.
bool BaseShopController::BuyAnimal(ShopAnimal& animal) {
    // The farm is checked first because SpendResource already takes the payment; the other way
    // round, a closed farm would cost money and bring no animal.
    if (!IsFarmOpen(animal.ShopData().Source) || !SpendResource(animal))
        return false;
    OnBuyAnimal(animal.animalInfo);
    Data()->animals.push_back(animal.Type());
    Save();
    // Shops without a panel return null here.
    if (auto* panel = ShopPanel())
        panel->Hide(true);
    if (narrative)
        narrative->HandlePreviewAnimalEvent(Narrative::AnimalAction::Buy, animal.Type());
    triggers->NotifyEventHappened(Triggers::TriggerEvents::animal_bought);
    // Read after the event has been announced, so a change that the event makes to the count is
    // seen.
    if (triggers->GetIntParameter(TriggerIntParameters::new_animal_messages_count) == 1)
        triggers->SetBoolParameter(TriggerBoolParameters::ignore_first_new_animal_message, false);
    return true;
}

}
