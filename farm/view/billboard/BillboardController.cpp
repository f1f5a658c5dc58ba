#include "farm/view/billboard/BillboardController.h"
#include "economy/SagaModificator.h"
#include "economy/Wallet.h"
#include "farm/view/ui/FarmPanel.h"
#include "farm/world/BuildingSettings.h"
#include "services/Analytics.h"
#include "ui/FarmViewEvents.h"
#include "ui/rewards/FlyingInterfaceItemObject.h"
#include "ui/rewards/SpawnRewardItemsEvent.h"
#include "ui/SystemWindow.h"
#include "ui/UiManager.h"

namespace Bramblewick::Farm::Billboard {

using namespace Engine;

void BillboardController::OnInjected() {
    DataController::OnInjected();
    areas->OnAreaUnlockStarted.Add(this, [this](const std::string& area) {
        if (auto* opened = FindArea(area))
            SetBillboardActive(*opened, true);
    });
    buildings->OnBuildingUpgraded.Add(this, [this](const std::string& area) { UpdateBillboard(area); });
    animals->OnAnimalUpgraded.Add(this, [this](Info::AnimalType) { UpdateBillboard(areas->LastUnlockedFarmArea()); });
    loader->onFarmLoaded.Add(this, [this] { SceneLoaded(); });
    auto check = [this] {
        if (isSceneLoadedOnce)
            CheckPossibleActionInBillboard(goods->Stars());
    };
    areas->OnAreaUnlocked.Add(this, [check](const std::string&) { check(); });
    goods->ResourceChanged(Wishes::Resource::Star).Add(this, [check](int) { check(); });
}

void BillboardController::SceneLoaded() {
    if (auto* area = CurrentArea(); area && IsAreaCompleted(*area))
        FinishArea(*area);  // the game was ended before its end was noted
    std::optional<WindowOptions> first;
    if (!std::exchange(isSceneLoadedOnce, true))
        first = GetBillboardWindowOptions(true, true);
    CheckPossibleActionInBillboard(goods->Stars());
    if (auto* zoom = InScene<FarmZoomHandler>())
        zoom->AnimalUnlocked.Add(this, [this] { ShowTrueStars(); });  // the player may have left without feeding it
}

void BillboardController::ShowBillboardWindow() {
    if (auto options = GetBillboardWindowOptions(true, false))
        uiManager->ShowDialogWindow("BillboardWindow", std::move(*options), TargetDialog::NEW);
}

bool BillboardController::IsAvailable() const { return saga->ProceedLevel() >= billboardSettings->unlockLevel; }

// ---- the present land ----
const Settings::FarmArea* BillboardController::FindArea(const std::string& name) const {
    auto found = std::ranges::find(settings->GetAreas(), name, &Area::Name);
    return found == settings->GetAreas().end() ? nullptr : &*found;
}

const Settings::FarmArea* BillboardController::CurrentArea() const { return FindArea(areas->LastUnlockedFarmArea()); }

const Settings::FarmArea* BillboardController::AreaAfter(const Area& area) const {
    return &area == &settings->GetAreas().back() ? nullptr : &area + 1;
}

// The shop's list is cut into runs, one for each land.
std::vector<Settings::FarmShopSettings::AnimalShopData> BillboardController::AnimalsOf(const Area& area) const {
    std::size_t begin = 0;
    for (auto* before = &settings->GetAreas().front(); before != &area; ++before)
        begin += std::size_t(before->animalCount);
    auto all = shopSettings->GetAnimals(loader->CurrentFarm());
    begin = std::min(begin, all.size());
    auto end = std::min(begin + std::size_t(area.animalCount), all.size());
    return {all.begin() + std::ptrdiff_t(begin), all.begin() + std::ptrdiff_t(end)};
}

std::optional<Info::BuildingType> BillboardController::MainBuildingOf(const Area& area) const {
    auto& replacements = buildingSettings->GetBuildingData(area.BlockerBuildingID).ReplacementBuildings;
    if (replacements.empty())
        return {};
    return replacements.front().buildingKey;
}

AnimalController* BillboardController::FindAnimal(Info::AnimalType type) const {
    auto all = animals->FarmAnimals();
    auto found = std::ranges::find(all, type, [](auto* animal) { return animal->Info().Type; });
    return found == all.end() ? nullptr : *found;
}

Info::BuildingController* BillboardController::FindBuilding(Info::BuildingType type) const {
    auto all = buildings->Buildings();
    auto found = std::ranges::find(all, type, [](auto* building) { return building->State().Type; });
    return found == all.end() ? nullptr : *found;
}

bool BillboardController::IsAreaCompleted(const Area& area) const {
    auto grown = [this](auto& entry) {
        auto* animal = FindAnimal(entry.Type);
        return animal && animal->IsFullyUpgraded();
    };
    auto main = MainBuildingOf(area);
    auto* building = main ? FindBuilding(*main) : nullptr;
    return building && building->IsMaxLevel() && std::ranges::all_of(AnimalsOf(area), grown);
}

bool BillboardController::IsAreaCompleted(const std::string& name) const {
    auto* current = CurrentArea();
    return !current || current->Name != name || IsAreaCompleted(*current);
}

bool BillboardController::IsCurrentAreaCompleted() const {
    auto* current = CurrentArea();
    return !current || IsAreaCompleted(*current);
}

int BillboardController::GetDistanceToCurrentArea(const std::string& name) const {
    auto* current = CurrentArea();
    if (!current)
        return 0;
    auto* area = FindArea(name);
    return (area ? int(area - settings->GetAreas().data()) : -1) - int(current - settings->GetAreas().data());
}

bool BillboardController::IsAreaUnlocked(const std::string& name) const {
    if (!CurrentArea() || areas->IsAreaUnlocked(name))
        return true;
    return GetDistanceToCurrentArea(name) <= 1 && IsCurrentAreaCompleted();
}

bool BillboardController::IsBillboardStandOnArea(const std::string& name) const {
    auto* current = CurrentArea();
    return current && IsAreaUnlocked(name) && (!IsAreaCompleted(name) || current->Name == name);
}

bool BillboardController::IsLockAnimalByArea(Info::AnimalType type) const {
    int open = 0;
    for (auto& area : settings->GetAreas())
        if (areas->IsAreaUnlocked(area.Name))
            open += area.animalCount;
    auto all = shopSettings->GetAnimals(loader->CurrentFarm());
    auto found = std::ranges::find(all, type, &AnimalEntry::Type);
    return found != all.end() && found - all.begin() >= open;
}

// ---- a land is done ----
void BillboardController::UpdateBillboard(const std::string& name) {
    auto* area = FindArea(name);
    if (!area)
        return;
    if (!IsAreaCompleted(name))
        SetBillboardActive(*area, true);
    else if (area == CurrentArea())
        FinishArea(*area);
    else
        SetBillboardActive(*area, false);
}

// Once for each land, whatever happens on it later.
void BillboardController::FinishArea(const Area& area) {
    auto& noted = Data()->finishedAreas;
    if (std::ranges::find(noted, area.Name) != noted.end())
        return;
    noted.push_back(area.Name);
    Data()->RewardMustBeTaken = !rewards->GetNonEmptyRewards(area.Rewards).empty();
    Save();
    analytics->LogEvent(AnalyticsWords::FarmCategory, AnalyticsWords::AreaType, area.Name, AnalyticsWords::FinishAction,
        0, FarmInfo{ToText(area.BlockerBuildingID), area.Name, AnalyticsWords::FinishAction});
    if (!Data()->RewardMustBeTaken)
        return SetBillboardActive(area, false);
    InvokeShowNotification(true);
    ShowGift(area, ShowOrder::Window);
}

void BillboardController::ShowWaitingGift() {
    if (auto* area = CurrentArea(); area && Data()->RewardMustBeTaken)
        ShowGift(*area, ShowOrder::Reward);
}

void BillboardController::ShowGift(const Area& area, std::int32_t order) {
    if (!queue)
        return;
    auto show = [this](const Callback<>& done) {
        auto options = Data()->RewardMustBeTaken ? GetBillboardWindowOptions(true, false) : std::nullopt;
        if (!options)
            return done();  // the player was faster
        giftTaken = options->OnCloseCallback = done;
        uiManager->ShowDialogWindow("BillboardWindow", std::move(*options), TargetDialog::NEW);
    };
    queue->AddEvent(std::make_unique<ShowDialogWindowEvent>(Callback<Callback<>>{this, show}, order, 0.0f,
        Callback<>{this, [this, &area] { SetBillboardActive(area, false); }}));
}

void BillboardController::SetBillboardActive(const Area& area, bool active) {
    auto* view = InScene<FarmViewBuildingsHandler>();
    if (auto main = MainBuildingOf(area); main && view)
        view->SetBillboardActive(*main, active || IsBillboardStandOnArea(area.Name));  // until the next land is open
}

void BillboardController::CollectReward(FlyingInterfaceItemObject* gift) {
    auto* area = CurrentArea();
    if (!area || !std::exchange(Data()->RewardMustBeTaken, false))
        return;
    Save();
    rewards->EnrollRewards(area->Rewards, "billboard", false);
    CheckPossibleActionInBillboard(goods->Stars());
    queue->AddEvent(std::make_unique<SpawnRewardItemsEvent>(
        area->Rewards, ShowOrder::Reward, 0.0f, Callback<>{this, [this] { wallet->UpdateDiamondsUI(); }}, true, gift));
    giftTaken();  // it is unwrapped now, while the board still covers everything: no finger comes between
}

// ---- the mark that something can be done ----
void BillboardController::CheckPossibleActionInBillboard(int countStars, const StateArea* stateArea) {
    std::optional<WindowOptions> now;
    if (!stateArea && (now = GetBillboardWindowOptions(false, false)))
        stateArea = &std::any_cast<BillboardData&>(now->Data).CurrentStateArea;
    auto payable = [&](auto& task) {
        return task.State != BillboardWindowItemState::Complete && task.Price <= countStars;
    };
    InvokeShowNotification(
        stateArea && (Data()->RewardMustBeTaken || std::ranges::any_of(stateArea->Elements, payable)));
}

void BillboardController::InvokeShowNotification(bool state) {
    isExistNotification = state;
    ChangeStateNotification();
}

void BillboardController::ShowTrueStars() {
    if (panel)
        panel->UpdateCurrencyResource(goods->Stars());
    CheckPossibleActionInBillboard(goods->Stars());
}

}
