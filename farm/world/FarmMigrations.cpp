#include "economy/ResourceInventoryController.h"
#include "farm/world/AccessoryGenerator.h"
#include "farm/world/FarmController.h"
#include "farm/world/WishPrices.h"

// The farm's controller: saves of older versions, its own and those of other rooms that ask for the farm.
namespace Bramblewick::Farm {

using Info::AnimalType;

void FarmController::AddMigrations() {
    FollowMigrations(*migrationEvents);
    auto save = [this] { Save(); };
    auto add = [this](const char* id, const char* phase, std::function<void()> step) {
        AddMigration(std::string("Migration_") + id + phase, std::move(step));
    };
    add("1_0_2", "_BeforeStart", [this] {
        Load();
        TakeAnimals();
    });
    add("1_1_0", "_BeforeStart", [this] { Load(); });
    add("1_1_0", "_Start", [this] {
        if (saga->ProceedLevel() <= 2)
            Current().animals.clear();
    });
    add("1_1_0", "_Complete", save);
    add("1_4_0", "_BeforeStart", [this] { ConvertSingleFarm(); });
    add("1_4_0", "_Complete", save);
    add("1_4_1", "_BeforeStart", [this] {
        Load();
        TakeAnimals();
    });
    add("1_4_1", "_Start", [this] { goods->Set(Wishes::Resource::Star, RebuildFromSaga()); });
    add("1_4_1", "_Complete", [this] {
        // Those that no shop sells any more come back, without taking anybody's place.
        for (auto& [type, old] : oldAnimals)
            if (!shopSettings->GetAnimalShopData(type))
                ComeHome(type, old.Name).Placement = Info::AnimalPlacementType::IgnoredByCounter;
        Save();
        oldAnimals.clear();
        areAnimalsTakenFromShop = true;
    });
    add("1_4_3", "_BeforeStart", [this] {
        Load();
        AddDogs();
    });
    add("1_4_3", "_Complete", save);
    using Pairs = std::vector<std::pair<AnimalType, AnimalType>>;
    auto swap = [this](Pairs pairs) {
        return [this, pairs] {
            if (areAnimalsTakenFromShop)
                return;
            Load();
            SwapAnimals(pairs);
        };
    };
    add("1_4_3_1", "_BeforeStart", swap({{AnimalType::Pig_Orange, AnimalType::Pig_BeigeAndOrange}}));
    add("1_4_3_1", "_Complete", save);
    add("1_4_3_2", "_BeforeStart",
        swap({{AnimalType::Horse_Red, AnimalType::Horse_Brown},
            {AnimalType::Chicken_White, AnimalType::Chicken_Yellow}}));
    add("1_4_3_2", "_Complete", save);
}

void FarmController::TakeAnimals() {
    for (auto& animal : Current().animals)
        oldAnimals[animal.Type] = animal;
    Current().animals.clear();
}

// Once there was one farm, kept without a name for it.
void FarmController::ConvertSingleFarm() {
    if (auto stored = Stored(); stored && !stored->farms.empty())
        return Load();  // it was converted before, and the game ended before that was recorded
    auto old = storage->GetIfSound<Lodestar::DataContainer<Info::FarmState>>(componentName());
    Reset();
    if (!old || !old->state)
        return;
    if (old->state->name.empty())
        old->state->name = Current().name;
    Current() = std::move(*old->state);
}

Info::AnimalState& FarmController::ComeHome(AnimalType type, const std::string& name) {
    auto& farm = Current();
    auto& animal = farm.animals.emplace_back();
    animal.Id = farm.nextAnimalId++;
    animal.Type = type;
    animal.Name = name.empty() ? DefaultName(type) : name;
    animal.SpawnLocation = farm.name;
    return animal;
}

void FarmController::Improve(Info::BaseBuildingState& building) {
    const auto& steps = buildingSettings->GetBuildingData(building.Type).upgradeInfos;
    if (std::size_t(building.Level) < steps.size())
        building.Skin = steps[std::size_t(building.Level++)].skinKey;
}

// Plays the player's levels again, one star for each, in the order of lands and shop. Answers what is left.
int FarmController::RebuildFromSaga() {
    const auto layout = ReadLayout(FarmId::Farm);
    auto& farm = Current();
    farm.unlockedAreas = layout.unlockedAreas;
    farm.buildings = layout.buildings;
    for (auto& building : farm.buildings)
        farm.nextBuildingId = std::max(farm.nextBuildingId, building.Id + 1);
    int stars = saga->ProceedLevel() - 1;
    std::size_t next = 0;
    auto pay = [&stars](int price) { return stars > price && ((stars -= price), true); };
    for (auto& area : settings->GetAreas()) {
        std::vector<Info::BaseBuildingState*> upgradable;
        if (!IsAreaUnlocked(area.Name) && pay(area.UnlockPrice))
            upgradable = OpenLand(area);
        for (int i = 0; i < area.animalCount; ++i, ++next) {
            if (next >= shopSettings->animals.size() || !pay(shopSettings->animals[next].Cost))
                return stars;
            const auto type = shopSettings->animals[next].Type;
            const auto old = oldAnimals.find(type);
            auto& animal = ComeHome(type, old == oldAnimals.end() ? "" : old->second.Name);
            if (old != oldAnimals.end()) {
                animal.Accessory = old->second.Accessory;
                animal.PurchasedAccessories = old->second.PurchasedAccessories;
            }
            for (int price : wishPrices ? wishPrices->PricesOf(type) : std::vector<int>{}) {
                if (!pay(price))
                    return stars;
                ++animal.Level;
            }
        }
        for (auto* building : upgradable) {  // a star for each step; one always stays
            const auto& data = buildingSettings->GetBuildingData(building->Type);
            for (std::size_t step = 0; step < data.upgradeInfos.size(); ++step) {
                if (stars < 2)
                    return stars;
                --stars;
                Improve(*building);
                for (auto& other : farm.buildings)
                    if (std::ranges::count(data.AdditionalUpgradeBuildings, other.Type))
                        Improve(other);
            }
        }
    }
    return stars;
}

std::vector<Info::BaseBuildingState*> FarmController::OpenLand(const Settings::FarmArea& area) {
    auto& farm = Current();
    farm.unlockedAreas.push_back(area.Name);
    std::vector<Info::BaseBuildingState*> upgradable;
    auto blocker = std::ranges::find(farm.buildings, area.BlockerBuildingID, &Info::BaseBuildingState::Type);
    if (blocker == farm.buildings.end())
        return upgradable;
    const auto place = blocker->Position;
    farm.buildings.erase(blocker);
    for (auto& next : buildingSettings->GetBuildingData(area.BlockerBuildingID).ReplacementBuildings) {
        auto& building = farm.buildings.emplace_back();
        building.Type = next.buildingKey;
        building.Id = farm.nextBuildingId++;
        building.Position = place + next.localOffset;
        if (buildingSettings->GetBuildingData(next.buildingKey).IsUpgradable)
            upgradable.push_back(&building);
    }
    return upgradable;
}

void FarmController::AddDogs() {
    auto& animals = Current().animals;
    for (auto [type, name] : {std::pair(AnimalType::Dog_Big, "Biscuit"), std::pair(AnimalType::Dog_Small, "Pepper")})
        if (std::ranges::find(animals, type, &Info::AnimalState::Type) == animals.end())
            ComeHome(type, name).Placement = Info::AnimalPlacementType::IgnoredByCounter;
    // Dogs were buildings. The kennel stays where it is a land's own.
    auto own = ReadLayout(FarmId::Farm).buildings;
    Current().buildings.remove_if([&own](auto& building) {
        auto isDogs = building.Type == Info::BuildingType::DogHouse || building.Type == Info::BuildingType::PuppyHouse;
        return isDogs && std::ranges::find(own, building.Type, &Info::BaseBuildingState::Type) == own.end();
    });
}

void FarmController::SwapAnimals(const std::vector<std::pair<AnimalType, AnimalType>>& pairs) {
    for (auto& animal : Current().animals)
        for (auto [one, other] : pairs) {
            if (animal.Type != one && animal.Type != other)
                continue;
            animal.Type = animal.Type == one ? other : one;
            auto* kind = animalSettings->GetAnimalTypeData(animal.Type);
            auto own = kind && animal.Level > 1
                ? accessories->GetAccessoriesByType(Info::GetArchetype(animal.Type), kind->Accessories)
                : std::vector<std::string>{};
            if (!own.empty()) {
                animal.PurchasedAccessories = own;
                animal.Accessory = own.front();
            }
            break;
        }
}

std::vector<AnimalMigrationInfo> FarmController::AnimalsWithout(
    const std::function<bool(const Info::AnimalInfo&)>& leftOut) const {
    std::vector<AnimalMigrationInfo> all;
    for (auto& animal : Current().animals) {
        if (Info::IsEventAnimal(animal.Type) || leftOut(animal))
            continue;
        auto* entry = shopSettings->GetAnimalShopData(animal.Type);
        all.push_back({animal.Type, entry ? entry->Cost : 0, animal.Level});
    }
    std::ranges::stable_sort(all, {}, &AnimalMigrationInfo::level);
    return all;
}

std::vector<AnimalMigrationInfo> FarmController::GetAnimals(const std::vector<Info::AnimalType>& without) const {
    return AnimalsWithout([&](auto& animal) { return std::ranges::find(without, animal.Type) != without.end(); });
}

std::vector<AnimalMigrationInfo> FarmController::GetAnimals(const std::vector<Info::AnimalArchetype>& without) const {
    return AnimalsWithout(
        [&](auto& animal) { return std::ranges::find(without, Info::GetArchetype(animal.Type)) != without.end(); });
}

std::vector<AreaMigrationInfo> FarmController::GetUnlockedAreas() const {
    std::vector<AreaMigrationInfo> areas;
    for (auto& name : UnlockedAreas()) {
        auto& area = settings->GetFarmArea(name);
        areas.push_back({area.Name, area.UnlockPrice});
    }
    return areas;
}

int FarmController::CountAnimalsWithoutDogs() {
    auto stored = Stored();
    if (!stored)
        return 0;
    auto& animals = stored->farms[stored->currentFarm].animals;
    return int(std::ranges::count_if(
        animals, [](auto& animal) { return Info::GetArchetype(animal.Type) != Info::AnimalArchetype::Dog; }));
}

}
