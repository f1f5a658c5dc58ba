/*
 * Opens lands and keeps their buildings, as saved records with a controller each. Opening has two
 * halves: TryToRemoveBlocker checks the conditions and starts the removal, and UnlockArea pays,
 * swaps the blocker for its replacements and saves. With a stage the second half waits for the
 * stage to call back, so stars and buildings may have changed and are looked at again. Upgrades
 * are listed as one offer per level; buying one takes the stars and leaves the rest to whoever
 * listens.
 */
#include "economy/ResourceInventoryController.h"
#include "farm/world/FarmController.h"
#include "farm/world/FarmStage.h"
#include "farm/world/FarmViewHandlers.h"
#include "farm/world/NarrativeEvent.h"
#include "framework/core/Log.h"
#include "services/Analytics.h"
#include "sound/AudioManager.h"
#include "triggers/TriggerSystem.h"

// The farm's controller: its lands and what stands on them.
namespace Bramblewick::Farm {

using Shop::ShopLockStatus;

std::vector<Info::BuildingController*> FarmController::Buildings() const {
    std::vector<Info::BuildingController*> all;
    for (auto& building : buildings)
        all.push_back(building.get());
    return all;
}

FarmBuilding* FarmController::FindBuilding(Info::BuildingType type) const {
    for (auto& building : buildings)
        if (building->State().Type == type)
            return building.get();
    return nullptr;
}

// Makes the record and the controller only; saving and showing are left to the caller, so that
// UnlockArea can place several buildings with one save.
FarmBuilding& FarmController::PlaceBuilding(Info::BuildingType type, Point position) {
    auto& record = Current().buildings.emplace_back();
    record.Type = type;
    record.Id = Current().nextBuildingId++;
    record.Position = position;
    if (buildingSettings->GetBuildingData(type).IsClearable)
        record.components[clearableInfo] = {clearableState, true};
    return Control(record);
}

void FarmController::AddBuilding(Info::BuildingType type, Point position) {
    auto& building = PlaceBuilding(type, position);
    if (auto* stage = Stage())
        stage->AddBuilding(building, true, true);
    SaveFarm();
}

void FarmController::ForgetBuilding(int id) {
    // The controller goes before the record it refers to.
    std::erase_if(buildings, [id](auto& building) { return building->State().Id == id; });
    Current().buildings.remove_if([id](auto& record) { return record.Id == id; });
}

void FarmController::RemoveBuilding(
    const Info::BuildingState& building, Callback<> onComplete, Callback<> onUnlockCamera) {
    // Copied, since building may be the state of the very controller that is about to go.
    const int id = building.Id;
    auto found = std::ranges::find_if(buildings, [id](auto& b) { return b->State().Id == id; });
    if (found == buildings.end())
        return;
    if (auto* stage = Stage())
        stage->RemoveBuilding(**found, std::move(onComplete), std::move(onUnlockCamera));
    ForgetBuilding(id);
}

// ---- lands ----
const std::vector<std::string>& FarmController::UnlockedAreas() const { return Current().unlockedAreas; }

std::string FarmController::LastUnlockedFarmArea() const {
    return UnlockedAreas().empty() ? "" : UnlockedAreas().back();
}

bool FarmController::IsAreaUnlocked(const std::string& area) const {
    return std::ranges::find(UnlockedAreas(), area) != UnlockedAreas().end();
}

const Settings::FarmArea* FarmController::GetLessAnimalsToUpgradeArea() const {
    const Settings::FarmArea* least = nullptr;
    for (auto& area : settings->GetAreas())
        if (!IsAreaUnlocked(area.Name) && (!least || area.UnlockAnimalsCount < least->UnlockAnimalsCount))
            least = &area;
    return least;
}

const Settings::FarmArea* FarmController::AreaOfBlocker(Info::BuildingType type) const {
    auto& areas = settings->GetAreas();
    auto found = std::ranges::find(areas, type, &Settings::FarmArea::BlockerBuildingID);
    if (found != areas.end())
        return &*found;
    Log::Warning("Cannot find area for blocker with id {0}", type);
    return nullptr;
}

bool FarmController::IsBlocker(Info::BuildingType type) const {
    return std::ranges::any_of(
        settings->GetAreas(), [&](auto& area) { return area.BlockerBuildingID == type && !IsAreaUnlocked(area.Name); });
}

bool FarmController::IsEnoughMoneyToRemoveBlocker(Info::BuildingType type) const {
    auto* area = AreaOfBlocker(type);
    return area && goods->Stars() >= area->UnlockPrice;
}

bool FarmController::IsEnoughAnimalsCountToRemoveBlocker(Info::BuildingType type) const {
    auto* area = AreaOfBlocker(type);
    return area && int(FarmAnimals().size()) >= area->UnlockAnimalsCount;
}

bool FarmController::HasPreviousBlockerRemoved(Info::BuildingType type) const {
    auto* area = AreaOfBlocker(type);
    // A land without a predecessor passes, and so does a type that blocks no land, unlike in the
    // two checks above, which refuse it.
    return !area || area->PreviousAreaName.empty() || IsAreaUnlocked(area->PreviousAreaName);
}

bool FarmController::TryToRemoveBlocker(Info::BuildingType type) {
    auto& areas = settings->GetAreas();
    auto area = std::ranges::find(areas, type, &Settings::FarmArea::BlockerBuildingID);
    if (area == areas.end()) {
        Log::Error("There are no farm area associated with blocker with id {0}", type);
        return false;
    }
    // The stars are only looked at here; UnlockArea spends them. A land whose removal is under way
    // is refused, so a second tap starts nothing.
    if (IsAreaUnlocked(area->Name) || areasBeingUnlocked.contains(area->Name) ||
        !IsEnoughAnimalsCountToRemoveBlocker(type) || !IsEnoughMoneyToRemoveBlocker(type))
        return false;
    auto* blocker = FindBuilding(type);
    if (!blocker) {
        Log::Error("Trying to remove blocker with type {0} but farm has none.", type);
        return false;
    }
    audio->PlaySound("buy");
    // Marked before the event, so that a listener who tries again is refused.
    areasBeingUnlocked.insert(area->Name);
    OnAreaUnlockStarted(area->Name);
    const int id = blocker->State().Id;
    // Carries type and id instead of the controller, because the building is looked up again when
    // the stage is done. area refers into the settings, whose list must stay in place until then.
    Callback<> open{this, [this, &area = *area, type, id] { UnlockArea(area, type, id); }};
    Callback<> cameraIsBack{this, [this, name = area->Name] { BlockerCleared(name); }};
    if (auto* stage = Stage())
        stage->RemoveBuilding(*blocker, open, cameraIsBack);
    else
        open(), cameraIsBack();
    // Says that the removal has begun; with a stage the land may still be closed, and it stays so
    // if the stars run short.
    return true;
}

void FarmController::UnlockArea(const Settings::FarmArea& area, Info::BuildingType blocker, int blockerId) {
    // Lifted first, so that each way out below leaves the land free for another try.
    areasBeingUnlocked.erase(area.Name);
    auto* closed = FindBuilding(blocker);
    if (!closed || IsAreaUnlocked(area.Name))
        return;
    // Paid before any record is changed, so a refusal leaves the farm as it was. With a price of 3
    // and one of 3 stars spent in the meantime, 2 are too few and the blocker is shown again.
    if (!goods->SpendStars(area.UnlockPrice)) {  // they went for something else while the brambles went
        if (auto* stage = Stage())
            stage->AddBuilding(*closed, true, false);
        return;
    }
    // Copied before the record that holds it is removed.
    const auto place = closed->State().Position;
    ForgetBuilding(blockerId);
    Current().unlockedAreas.push_back(area.Name);
    maxAnimalCount += area.animalCount;
    auto& replacements = buildingSettings->GetBuildingData(blocker).ReplacementBuildings;
    std::vector<FarmBuilding*> placed;
    // Offsets count from the blocker: if it stood at (4, 2), an offset of (1, 0) puts the building
    // at (5, 2).
    for (auto& next : replacements)
        placed.push_back(&PlaceBuilding(next.buildingKey, place + next.localOffset));
    SaveFarm();  // with the payment: both reach the disk together

    if (auto* stage = Stage())
        for (auto* building : placed)
            stage->AddBuilding(*building, true, true);
    OnAreaUnlocked(area.Name);
    // The first replacement stands for the land; a blocker without any reports Undefined.
    OnAreaUnlockedReward(area.Name, replacements.empty() ? Info::BuildingType::Undefined : replacements[0].buildingKey);
    UpdateCheapestBlocker();
    analytics->LogEvent(AnalyticsWords::FarmCategory, AnalyticsWords::AreaType, area.Name, AnalyticsWords::UnlockAction,
        0, FarmInfo{Engine::ToText(blocker), area.Name, AnalyticsWords::UnlockAction});
    if (narrative)
        narrative->HandleBuildingEvent(Narrative::BuildingAction::ClearBlocker, blocker, 0);
}

void FarmController::BlockerCleared(const std::string& area) {
    if (area == "Main")
        triggers->DisposeTrigger("tutorial_unlock_main_area_1");
    triggers->NotifyEventHappened(Triggers::TriggerEvents::blocker_cleared);
}

// ---- upgrades ----
void FarmController::MakeOffers() {
    offers.clear();
    for (auto& kind : upgradeSettings->buildings) {
        buildingSettings->GetBuildingData(kind.Type);  // throws: what can be bought must be able to stand
        for (int level = 1; level <= int(kind.Levels.size()); ++level)
            offers.push_back(std::make_unique<BuildingOffer>(kind, level, *this));
    }
    // Offers that are not hard-locked come first, by status and then by price. For hard-locked
    // ones the status counts as 0, so price alone orders them. Equal offers keep the order of the
    // settings.
    std::ranges::stable_sort(offers, {}, [](auto& offer) {
        auto status = offer->LockStatus();
        return std::tuple(Has(status, ShopLockStatus::HardLocked),
            Has(status, ShopLockStatus::HardLocked) ? 0 : int(status), offer->ResourceCount());
    });
}

// The pointers belong to offers and end when MakeOffers clears it.
std::vector<BuildingForUpgrade*> FarmController::BuildingsForUpgrade() const {
    std::vector<BuildingForUpgrade*> open;
    for (auto& offer : offers)
        if (!offer->AlreadyUpgraded())
            open.push_back(offer.get());
    return open;
}

BuildingForUpgrade* FarmController::GetBuilding(Info::BuildingType type, int level) const {
    for (auto& offer : offers)
        if (offer->Type() == type && offer->Level() == level && !offer->AlreadyUpgraded())
            return offer.get();
    return nullptr;
}

bool FarmController::IsAlreadyUpgrade(Info::BuildingType type, int level) const {
    auto* building = FindBuilding(type);
    return building && building->State().Level >= level;
}

ShopLockStatus FarmController::GetUpgradeStatus(Info::BuildingType type, int level, int cost) const {
    auto* building = FindBuilding(type);
    auto status = goods->Stars() < cost ? ShopLockStatus::NotEnoughMoney : ShopLockStatus::Unlocked;
    // Only the very next level fits: for a building at level 1, level 2 passes, while 1 and 3 are
    // marked.
    if (!building || building->State().Level != level - 1)
        status = status | ShopLockStatus::PreviousLevelWasNotBought;
    return building ? status : status | ShopLockStatus::BlockerWasNotUnlocked;
}

bool FarmController::TryUpgrade(BuildingForUpgrade& offer) {
    // Whoever shows the upgrade carries it out; without a farm on the screen, or the building on it, it would be paid
    // for nothing.
    auto* view = core->world().scenes.FindComponent<FarmViewBuildingsHandler>();
    // Spending stands last in the chain, so stars go only when all the other conditions hold. The
    // level is not raised in this method.
    if (!FindBuilding(offer.Type()) || offer.AlreadyUpgraded() || OnBuildingUpgradeStarted.Empty() ||
        (view && !view->GetBuildingByType(offer.Type())) || !goods->SpendStars(offer.ResourceCount()))
        return false;
    OnBuildingUpgradeStarted(offer.Type());
    return true;
}

}
