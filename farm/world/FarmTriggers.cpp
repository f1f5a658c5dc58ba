#include "farm/world/FarmController.h"
#include "triggers/TriggerSystem.h"

// The farm's controller: what lessons and reminders know of it.
namespace Bramblewick::Farm {

using Triggers::TriggerIntParameters;
using Triggers::TriggerStringParameters;

static constexpr int nothingLeft = std::numeric_limits<int>::max();

void FarmController::UpdateCheapestAnimal() {
    int cheapest = nothingLeft;
    for (auto& entry : shopSettings->GetAnimals(CurrentFarm()))
        if (std::ranges::none_of(animals, [&](auto& animal) { return animal->Info().Type == entry.Type; }))
            cheapest = std::min(cheapest, entry.Cost);
    triggers->SetIntParameter(TriggerIntParameters::cheapest_animal, cheapest);
}

// In truth the next one: lands are opened in their order.
void FarmController::UpdateCheapestBlocker() {
    auto& areas = settings->GetAreas();
    auto next = std::ranges::find_if(areas, [this](auto& area) { return !IsAreaUnlocked(area.Name); });
    const bool isNone = next == areas.end();
    triggers->SetIntParameter(TriggerIntParameters::cheapest_blocker_price, isNone ? nothingLeft : next->UnlockPrice);
    triggers->SetIntParameter(
        TriggerIntParameters::cheapest_blocker_animals_count, isNone ? nothingLeft : next->UnlockAnimalsCount);
    triggers->SetStringParameter(
        TriggerStringParameters::cheapest_blocker_type, isNone ? "" : Engine::ToText(next->BlockerBuildingID));
}

// In truth the dearest first step.
void FarmController::UpdateCheapestUpgrade() {
    int price = std::numeric_limits<int>::min();
    auto type = Info::BuildingType::House;
    for (auto* offer : BuildingsForUpgrade())
        if (offer->Level() == 1 && buildingSettings->GetBuildingData(offer->Type()).IsUpgradable &&
            offer->ResourceCount() > price) {
            price = offer->ResourceCount();
            type = offer->Type();
        }
    triggers->SetIntParameter(TriggerIntParameters::cheapest_upgrade_price, price);
    triggers->SetStringParameter(TriggerStringParameters::cheapest_upgrade_type, Engine::ToText(type));
}

}
