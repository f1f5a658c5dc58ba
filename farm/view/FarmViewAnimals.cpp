#include "engine/nav/PathFinding.h"
#include "farm/objects/animals/AnimalNameBanner.h"
#include "farm/objects/animals/AnimalView.h"
#include "farm/objects/animals/PhrasesController.h"
#include "farm/objects/buildings/SlotInteractors.h"
#include "farm/view/FarmView.h"
#include "farm/world/BuildingSettings.h"
#include "farm/world/FarmHandlers.h"
#include "farm/world/FarmSettings.h"
#include "farm/world/terrain/CameraController.h"
#include "farm/world/terrain/TerrainController.h"
#include "farm/world/terrain/TerrainGrid.h"
#include "farm/world/terrain/TerrainInputHandler.h"

// The farm's view: its animals.
namespace Bramblewick::Farm {

namespace {
constexpr int roomForNew = 2;        // so many more than its capacity a land takes while the player looks at it
constexpr int mostAsleepAtOnce = 3;  // one fewer may sleep when the player comes
bool IsDog(const Info::AnimalInfo& info) { return Info::GetArchetype(info.Type) == Info::AnimalArchetype::Dog; }
}

// ---- a new view ----
AnimalView* FarmView::TakeAnimalView(Info::AnimalType type) {
    const bool isDog = Info::GetArchetype(type) == Info::AnimalArchetype::Dog;
    const auto* source = objectSettings->GetAnimalTemplate(isDog ? "Dog" : "Animal");
    return source ? objectPool->Get<AnimalView>("<" + Engine::ToText(type) + ">", *source, &object()) : nullptr;
}

AnimalView* FarmView::AddAnimal(AnimalController& controller, Engine::Vec3 position, const Settings::FarmArea& area) {
    auto* animal = TakeAnimalView(controller.Info().Type);
    if (!animal)
        return nullptr;
    animals.push_back(animal);
    animal->Init(controller.Info(), &area);
    animal->object().SetLocalPosition(terrain->SetAnimalToGrid(terrain->WorldToAnimalGrid(position), *animal));
    animal->object().SetLocalAngles({0, world().random.Range(0.0f, 360.0f), 0});
    animal->Activate(controller);
    animal->OnMovingTo.Add(
        this, [this](AnimalView& mover, Engine::Vec3 target) { terrain->SetAnimalLockPosition(mover, target); });
    animal->AnimalTryToSay.Add(this,
        [this](AnimalView& speaker, Info::AnimalType words, MapObjects::Animals::PhraseType type, Callback<> done) {
            phrases->AnimalSayPhrase(&speaker, words, type, std::move(done));
        });
    animal->SetPathTag(animalTagHandler.GetFreeAnimalTag(*animal));
    AnimalAdded();
    if (indicators)
        indicators->UpdateWishIndicators();
    UpdateAnimalSelection();
    return animal;
}

AnimalView* FarmView::AddAnimalToCenterArea(AnimalController& controller, const std::string& area) {
    const auto& land = settings->GetFarmArea(area);
    return AddAnimal(controller, terrain->AnimalGridToWorld(land.CenterPoint, true), land);
}

AnimalView* FarmView::AddAnimalToRandomPos(
    AnimalController& controller, const std::string& area, const std::string& innerArea) {
    const auto& land = settings->GetFarmArea(area);
    const auto* inner = land.GetInnerArea(innerArea);
    return AddAnimal(controller, terrain->GetRandomFreePositionForAnimal(inner ? &inner->Rect : &land.Bounds), land);
}

void FarmView::ShowNewAnimal(AnimalController& animal, const std::string& textKey) {
    auto* view = AddAnimalToRandomPos(animal, GetEnableToSpawnArea(), "Spawn");
    if (view && zoom)
        zoom->PerformBuyZoom(*view, textKey, {}, AnimalPanelState::Buying);
    UpdateReadyToUnlockBlocker();
}

void FarmView::RemoveAnimal(AnimalController& controller) {
    auto* animal = FindAnimal([&](auto& one) { return one.Controller() == &controller; });
    if (!animal)
        return;
    if (animal->IsZoomed() && zoom)
        zoom->UnlockCamera(*animal, {});
    if (auto* slot = animal->ActiveSlotInteractor())
        slot->LetGo();
    if (selectedAnimal == animal)
        SetSelectedAnimal(nullptr);
    std::erase(animals, animal);
    animalTagHandler.FreeAnimalTag(*animal);
    terrainController->RemoveAnimal(*animal);
    animal->object().SetActive(false);  // at once: what it reads ends with its controller
    animal->object().Destroy();
}

// ---- all of them, when the player comes ----
Engine::Routine FarmView::SpawnAnimals() {
    constexpr int atOnce = 4;
    std::vector<std::pair<std::string, int>> freePlaces;
    for (auto& area : farmAreas->UnlockedAreas())
        freePlaces.emplace_back(area, settings->GetFarmArea(area).animalCount);
    auto placesOf = [&](const std::string& area) -> int* {
        auto found = std::ranges::find(freePlaces, area, &std::pair<std::string, int>::first);
        return found == freePlaces.end() ? nullptr : &found->second;
    };

    const auto all = farmAnimals->AllAnimals();
    std::vector<Engine::Ptr<AnimalController>> order(all.rbegin(), all.rend());
    Engine::Ptr<AnimalController> zoomed = farmAnimals->ZoomAnimal();
    if (auto found = std::ranges::find(order, zoomed); zoomed && found != order.end())
        std::rotate(order.begin(), found, found + 1);

    bool isFirst = true, isSomebodyInMiddle = false;
    for (int shown = 0; auto& controller : order) {
        if (shown++ % atOnce == 0)
            co_await Breathe();
        if (!controller)
            continue;
        const auto visible = farmAreas->CurrentVisibleFarmArea();
        const int* there = placesOf(visible);
        const auto area =
            controller->Wish().IsRealWish() && there && *there > 0 ? visible : LeastLoadedArea(freePlaces);
        const bool isLast = controller == order.back();
        const bool isMiddle =
            controller == zoomed || (!isSomebodyInMiddle && (isLast || !controller->IsFullyUpgraded()));
        auto* view = std::exchange(isFirst, false)
            ? AddAnimalToCenterArea(*controller, area)
            : AddAnimalToRandomPos(*controller, area, isMiddle ? "Spawn" : "Spawn_Big");
        if (int* places = placesOf(area); places && !IsDog(controller->Info()))
            --*places;
        if (!view)
            continue;
        isSomebodyInMiddle |= isMiddle;
        view->LookToCamera(false, false, false);
    }
}

std::string FarmView::LeastLoadedArea(const std::vector<std::pair<std::string, int>>& freePlaces) const {
    const auto visible = farmAreas->CurrentVisibleFarmArea();
    std::string best;
    int most = 0;
    bool isVisibleFree = false;
    for (auto& [area, free] : freePlaces)
        if (area == visible)
            isVisibleFree = free > 0;
        else if (free > most) {
            most = free;
            best = area;
        }
    if (!best.empty())
        return best;
    return isVisibleFree ? visible : farmAreas->LastUnlockedFarmArea();
}

void FarmView::SleepAtLoad() {
    auto& random = world().random;
    std::vector<AnimalView*> candidates;
    for (auto* animal : Animals())
        if (animal != selectedAnimal)
            candidates.push_back(animal);
    std::set<AnimalView*> chosen;
    for (int left = random.Range(0, std::min(int(candidates.size()), mostAsleepAtOnce)); left > 0; --left) {
        const int one = random.Range(0, int(candidates.size()));
        chosen.insert(candidates[std::size_t(one)]);
        candidates.erase(candidates.begin() + one);
    }
    for (auto* animal : Animals())
        if (!chosen.contains(animal))
            animal->DoAfterDelay(random.Range(SleepMinDelay, SleepMaxDelay), [animal] { animal->StartSleeping(); });
        else if (random.Range(SleepRandomMinLimit, SleepRandomMaxLimit + 1) <= SleepRandomThreshold)
            animal->StartSleeping();
}

// ---- who is there ----
std::vector<AnimalView*> FarmView::FindAnimals(const std::function<bool(AnimalView&)>& fits) const {
    std::vector<AnimalView*> found;
    for (auto& animal : animals)
        if (animal && fits(*animal))
            found.push_back(animal.get());
    return found;
}
AnimalView* FarmView::FindAnimal(const std::function<bool(AnimalView&)>& fits) const {
    auto found = FindAnimals(fits);
    return found.empty() ? nullptr : found.front();
}
std::vector<AnimalView*> FarmView::Animals() const {
    return FindAnimals([](auto&) { return true; });
}
AnimalView* FarmView::GetAnimalByType(Info::AnimalType type) const {
    return FindAnimal([type](auto& animal) { return animal.Info().Type == type; });
}

bool FarmView::HasAnimalsWithWish(const std::vector<AnimalView*>& excluding) const {
    return FindAnimal([&](auto& animal) {
        return animal.Controller()->Wish().IsRealWish() && std::ranges::find(excluding, &animal) == excluding.end();
    });
}

AnimalView* FarmView::GetNearestAnimalWithWish() const {
    auto wishing = FindAnimals(
        [&](auto& animal) { return &animal != selectedAnimal.get() && animal.Controller()->Wish().IsRealWish(); });
    const auto eye = cameraController->PointCameraLooksAt();
    auto distance = [eye](AnimalView* animal) {
        const auto way = animal->Position() - eye;
        return way.x * way.x + way.z * way.z;
    };
    auto nearest = std::ranges::min_element(wishing, {}, distance);
    return nearest == wishing.end() ? nullptr : *nearest;
}

// ---- the selected one ----
void FarmView::SetSelectedAnimal(AnimalView* animal) {
    if (auto* slot = animal ? animal->ActiveSlotInteractor() : nullptr)
        slot->LetGo();
    selectedAnimal = animal;
    selectionTime = world().scheduler.Now();
    UpdateAnimalSelection();
    for (auto* one : Animals())
        one->Controller()->Wish().SetIsSelectedAnimal(false);
    if (animal)
        animal->Controller()->Wish().SetIsSelectedAnimal(true);
}

void FarmView::UpdateAnimalSelection() {
    HideAnimalSelection();
    if (selectedAnimal)
        selectedAnimal->SetSelected(true);
    UpdatedAnimalSelection();
}

void FarmView::HideAnimalSelection() {
    for (auto* animal : Animals()) {
        animal->ShowSelection(false);
        if (auto* banner = animal->NameBanner())
            banner->Hide();
        animal->SetSelected(false);
    }
}

void FarmView::SelectAnimalWithWish() {
    auto* next = FindAnimal(
        [this](auto& animal) { return &animal != selectedAnimal.get() && animal.Controller()->Wish().IsRealWish(); });
    if (!next)
        return;
    SetSelectedAnimal(next);
    next->OnAnimalClicked();
}

// ---- which land has room ----
FarmView::AnimalsByArea FarmView::GetAnimalsInAreasInfo() const {
    AnimalsByArea table;
    for (auto& area : farmAreas->UnlockedAreas())
        table.emplace_back(&settings->GetFarmArea(area), std::vector<AnimalView*>());
    for (auto* animal : Animals()) {
        const auto* area = animal->DirectionArea() ? animal->DirectionArea() : animal->CurrentArea();
        if (!area)
            continue;
        auto row = std::ranges::find(table, area, &AnimalsByArea::value_type::first);
        if (row == table.end())
            row = table.insert(table.end(), {area, {}});
        row->second.push_back(animal);
    }
    return table;
}

// The emptiest land when the one that the player looks at is full, and another is emptier.
std::string FarmView::AreaWithRoom(bool isVisibleOneFull, const AnimalsByArea& areas) const {
    const auto visible = farmAreas->CurrentVisibleFarmArea();
    if (!isVisibleOneFull || areas.empty())
        return visible;
    auto count = [](auto& row) { return row.second.size(); };
    auto least = std::ranges::min_element(areas, {}, count);
    auto here = std::ranges::find(areas, visible, [](auto& row) { return row.first->Name; });
    return here != areas.end() && count(*least) < count(*here) ? least->first->Name : visible;
}

namespace {
int CountIn(const FarmView::AnimalsByArea& areas, const std::string& name) {
    auto row = std::ranges::find(areas, name, [](auto& entry) { return entry.first->Name; });
    return row == areas.end() ? 0 : int(row->second.size());
}
}

std::string FarmView::GetEnableToSpawnArea() const {
    const auto areas = GetAnimalsInAreasInfo();
    const auto visible = farmAreas->CurrentVisibleFarmArea();
    return AreaWithRoom(CountIn(areas, visible) > settings->GetFarmArea(visible).animalCapacity + roomForNew, areas);
}

std::string FarmView::GetEnableToWalkArea() {
    const auto areas = GetAnimalsInAreasInfo();
    const int share = animals.empty() ? 0 : int(areas.size()) / int(animals.size());
    return AreaWithRoom(CountIn(areas, farmAreas->CurrentVisibleFarmArea()) > share, areas);
}

// ---- who walks ----
bool FarmView::AnimalIsFree(const AnimalView& animal) const {
    constexpr double attention = 12;  // seconds that the selected one waits for what is wanted of it
    return !animal.Locked() && !animal.Sleeping() &&
        (&animal != selectedAnimal || world().scheduler.Now() - selectionTime > attention);
}

std::vector<AnimalView*> FarmView::GetAvailableToMovingAnimals() const {
    std::vector<AnimalView*> chosen;
    for (auto& [area, here] : GetAnimalsInAreasInfo()) {
        if (std::ranges::any_of(here, [](auto* animal) { return animal->OccupyRandomMovement(); }))
            continue;
        std::vector<AnimalView*> free;
        std::ranges::copy_if(here, std::back_inserter(free),
            [this](auto* animal) { return !animal->IsMovementWasStarted() && AnimalIsFree(*animal); });
        if (free.empty())
            continue;
        // Of two the one with less room: who got stuck behind another soon goes on.
        chosen.push_back(std::ranges::min(world().random.Pick(free), world().random.Pick(free), {},
            [this](auto* animal) { return terrain->RoomOnScreen(animal->Position(), animal); }));
    }
    return chosen;
}

// An upgraded house sets out new things on its land; whoever stands there makes room.
Engine::Routine FarmView::KeepOffThings() {
    constexpr float tolerance = 0.15f;  // units
    while (true) {
        co_await Engine::Seconds{0.5};
        const auto& paths = Engine::PathFinding::Of(*this);
        for (auto* animal : Animals()) {
            if (animal->Locked() || animal->IsMovementWasStarted() || paths.IsScanning())
                continue;
            const auto at = animal->Position();
            const auto nearest = paths.Nearest(at);
            if (nearest && glm::distance(Engine::Vec2(at.x, at.z), {nearest->x, nearest->z}) > tolerance)
                MoveOffBuilding(*animal,
                    terrain->SetAnimalToGrid(
                        terrain->WorldToAnimalGrid(terrain->GetNearestPointForAnimal(at)), *animal));
        }
    }
}

void FarmView::RepathAnimals() {
    for (auto* animal : Animals())
        animal->Repath();
}

Engine::Routine FarmView::CheerInNewArea(std::string name) {
    co_await Engine::PathFinding::Of(*this).ScanAsync();  // until then brambles are in the way
    const auto& area = settings->GetFarmArea(name);
    const auto center = terrain->AnimalGridToWorld(area.CenterPoint);
    auto nearest = FindAnimals([](auto& animal) { return !animal.Locked() && !animal.Sleeping(); });
    std::ranges::stable_sort(nearest, {}, [center](auto* animal) { return glm::distance(animal->Position(), center); });
    nearest.resize(std::min<std::size_t>(nearest.size(), 3));
    const auto* walk = area.GetInnerArea("Walk");
    for (auto* animal : nearest) {
        auto to = center;
        // A free place may lie beside the land, or be too narrow for this one, which would then stay at home.
        for (int tries = 0; animal != nearest.front() && tries < 20; ++tries) {
            to = terrain->GetRandomFreePositionForAnimal(walk ? &walk->Rect : nullptr);
            if (!walk || walk->Rect.Contains(terrain->GetNearestFreePointForAnimal(to, *animal)))
                break;
        }
        animal->RunTo(to, {animal, [animal] { animal->StartHappiness(); }});
    }
}

// ---- put on the farm by hand ----
void FarmView::ActivatePlacingAnimalMode(const Info::AnimalInfo& info, Engine::PointerEvent* event) {
    auto* animal = TakeAnimalView(info.Type);
    if (!animal)
        return;
    animal->Init(info, nullptr);
    currentMode = Mode::Placement;
    selectedAnimal = animal;
    terrainInput->OnPlacementStarted(Terrain::TerrainInputHandler::ActionType::DRAG_ANIMAL, event);
}

}
