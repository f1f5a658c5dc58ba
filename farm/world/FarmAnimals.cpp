/*
 * Keeps two views of the present farm's animals in step: the saved records and the controllers
 * that work on them. A new animal is recorded first, then gets a controller and a wish, is saved
 * and shown; removal goes from the stage to the controller to the record. Both pass the new count
 * of animals to the triggers. Hearts are dealt out among the fully upgraded animals.
 */
#include "farm/world/FarmController.h"
#include "farm/world/FarmStage.h"
#include "framework/core/Check.h"
#include "services/Analytics.h"
#include "text/Strings.h"
#include "triggers/TriggerSystem.h"

// The farm's controller: its animals.
namespace Bramblewick::Farm {

using Triggers::TriggerEvents;
using Triggers::TriggerIntParameters;

std::vector<AnimalController*> FarmController::AllAnimals() const {
    std::vector<AnimalController*> all;
    for (auto& animal : animals)
        all.push_back(animal.get());
    return all;
}

std::vector<AnimalController*> FarmController::FarmAnimals() const {
    auto counted = AllAnimals();
    std::erase_if(counted, [](auto* animal) { return !Info::CanBeCounted(animal->Placement()); });
    return counted;
}

std::string FarmController::GetAnimalShopName(Info::AnimalType type) const {
    auto* entry = shopSettings->GetAnimalShopData(type);
    Check::NotNull(entry, "{0} is not for sale", type);
    return entry->NameKey;
}

void FarmController::AnimalsChanged() {
    // The count is set before the event, so that listeners already find the new one.
    triggers->SetIntParameter(TriggerIntParameters::farm_animals_count, int(FarmAnimals().size()));
    OnAnimalsInitialized();
}

// Guests of an event have no farm of their own there: they come home with the player.
Info::FarmState* FarmController::FarmOf(const std::string& spawnLocation) const {
    const bool isEvent = spawnLocation == Engine::ToText(Settings::Source::SnowAdventure);
    auto found = Data()->farms.find(isEvent ? Engine::ToText(FarmId::Farm) : spawnLocation);
    return found == Data()->farms.end() ? nullptr : &found->second;
}

std::string FarmController::DefaultName(Info::AnimalType type) const {
    auto* kind = animalSettings->GetAnimalTypeData(type);
    return kind && !kind->DefaultNames.empty()
        ? Strings::Of(core->world()).Get(core->world().random.Pick(kind->DefaultNames))
        : "Buddy";
}

bool FarmController::AddAnimal(const Info::AnimalInfo& animal) {
    auto* farm = FarmOf(animal.SpawnLocation);
    if (!farm)
        return false;
    auto& record = farm->animals.emplace_back(Info::AnimalState{animal});
    // Id and name replace what the caller sent: with nextAnimalId at 9 the animal gets 9 and the
    // one after it 10.
    record.Id = farm->nextAnimalId++;
    record.Name = DefaultName(animal.Type);
    // The animal lives on a farm other than the present one: its record is saved, with no
    // controller, event or picture.
    if (farm != &Current()) {
        SaveFarm();
        return true;
    }
    auto& controller = Control(record);
    controller.UpdateWish();
    AnimalsChanged();
    SaveFarm();
    if (auto* stage = Stage()) {
        auto* kind = animalSettings->GetAnimalTypeData(record.Type);
        stage->ShowNewAnimal(controller, kind ? kind->BuyingAnimalText : "");
    }
    UpdateCheapestAnimal();
    analytics->LogEvent(AnalyticsWords::FarmCategory, AnalyticsWords::AnimalType, animal.Name,
        AnalyticsWords::AddAction, 0,
        FarmInfo{Engine::ToText(record.Type), record.Name, AnalyticsWords::AddAction, record.Level});
    OnAnimalBought();
    return true;
}

void FarmController::RemoveAnimal(const Info::AnimalInfo& animal) {
    // Copied, because animal may be the Info of the very controller that is removed here and would
    // end with its record.
    const int id = animal.Id;
    auto isMeant = [id](auto& controller) { return controller->Info().Id == id; };
    if (auto* stage = Stage())
        for (auto& controller : animals)
            if (isMeant(controller))
                stage->RemoveAnimal(*controller);
    // The controller refers to the record, so it goes first.
    if (std::erase_if(animals, isMeant)) {
        Current().animals.remove_if([id](auto& record) { return record.Id == id; });
        SaveFarm();
    }
    AnimalsChanged();
}

// ---- hearts ----
void FarmController::SpawnHearts(int count) {
    std::vector<FarmAnimal*> grown;
    for (auto& animal : animals)
        if (animal->IsFullyUpgraded()) {
            // Old hearts are taken back first, so they do not add up over several calls.
            animal->DeactivateHeart();
            grown.push_back(animal.get());
        }
    auto& random = core->world().random;
    // With 5 grown animals and a count of 2, three are struck out at random; a negative count
    // leaves none.
    while (int(grown.size()) > std::max(count, 0))
        grown.erase(grown.begin() + random.Range(0, int(grown.size())));
    for (auto* animal : grown)
        animal->ActivateHeart();
    if (!grown.empty())
        triggers->NotifyEventHappened(TriggerEvents::animal_hearts_spawned);
    for (auto& animal : animals)
        animal->UpdateWish();
}

}
