/*
 * Keeps the player's stock of boosters and reports its changes to analytics. Rewards, animals and
 * migrations add through AddBooster; RemoveBooster spends. What is taken into a level is also
 * noted in the saved data until the level has really started: KeepTaken then forgets the note,
 * while a scene change or a restart before that returns the boosters through GiveBackTaken. Free
 * and storeroom boosters are held only in memory and don't reduce the stock.
 */
#include "match3/boosters/BoosterInventory.h"
#include "economy/BankHandlers.h"
#include "framework/core/SceneLoader.h"
#include "framework/core/Tools.h"
#include "kinds/AnimalBoosters.h"
#include "match3/boosters/BoosterSettings.h"
#include "match3/boosters/GrownAnimals.h"
#include "match3/boosters/PlayedLevel.h"
#include "services/Analytics.h"
#include "services/EventReporter.h"
#include "services/Rewards.h"

namespace Bramblewick::Match3 {

using namespace AnalyticsWords;

void BoosterInventory::OnInjected() {
    DataController::OnInjected();
    AddMigrations();
    // Relies on the numbers of ItemType: whatever lies between these two is enrolled as a booster
    // and must be known to ConvertToBoosterType.
    for (int item = int(ItemType::DeleteChip); item <= int(ItemType::PassiveColorBombs); ++item)
        rewards->AddEnroll(ItemType(item), this, [this](const RewardItem& reward, const std::string& location, bool) {
            AddBooster(ConvertToBoosterType(reward.Type), reward.Count, location);
        });
    sources->AddSource(this, [this](AnalyticsInfo& info) {
        if (!info.balances || !Data() || Data()->boosters.empty())
            return;
        auto& counts = info.balances->powerup.emplace();
        for (auto& [type, count] : Data()->boosters)
            counts[Engine::ToText(type)] = count;
    });
    sceneLoader->OnSceneLoadStarted.Add(this, [this](const std::string&) { GiveBackTaken(); });
    // Free boosters last until the farm is loaded again.
    sceneLoader->OnSceneLoaded.Add(this, [this](const std::string& scene) {
        if (Tools::IsFarmScene(scene))
            freeBoosters.clear();
    });
}

void BoosterInventory::Init() {
    if (match3)
        match3->OnLevelStarted.Add(this, [this] { KeepTaken(); });
    // Goes first, so that AnimalBoosters has restored its rests before GiveBackTaken announces
    // returned boosters and drops the rests that belong to them.
    onReady();
    GiveBackTaken();  // the game was ended before the first move
}

void BoosterInventory::PutRight(BoosterInventoryState& state) {
    for (auto& [type, count] : state.boosters)
        count = std::clamp(count, 0, 1'000'000);  // they are added up
    // The mountain once gave a single colour bomb, for which no level has a place: it lies on the board from the start.
    if (auto unusable = state.boosters.extract(BoosterType::ColorBomb))
        state.boosters[BoosterType::PassiveColorBombs] += unusable.mapped();
}

// ---- counts ----

int BoosterInventory::GetBoosterCount(BoosterType type) const {
    if (!Data())
        return 0;
    auto found = Data()->boosters.find(type);
    return found == Data()->boosters.end() ? 0 : found->second;
}

std::map<BoosterType, int> BoosterInventory::Boosters() const {
    return Data() ? Data()->boosters : std::map<BoosterType, int>{};
}

void BoosterInventory::AddBooster(BoosterType type, int amount, const std::string& location) {
    int& count = Data()->boosters[type];
    // Added in 64 bits and capped, so a full count stays at 2,147,483,647 instead of overflowing.
    count = int(std::min<std::int64_t>(std::int64_t(count) + amount, std::numeric_limits<std::int32_t>::max()));
    bool bought = purchases && purchases->IsActive();
    analytics->LogEvent(
        EconomyCategory, PowerupType, location, CollectAction, amount, ItemInfo{Engine::ToText(type), amount, bought});
    if (bought)
        purchases->Inactive();  // only what comes first after a purchase is counted to it
    Save();
    OnBoostersChanged(type, GetBoosterCount(type));
}

// True only when one was taken from the stock. A free one is used up first and yields false, as do
// storeroom boosters and an empty stock.
bool BoosterInventory::RemoveBooster(BoosterType type) {
    if (std::erase(freeBoosters, type)) {
        OnFreeBoostersChanged();
        return false;
    }
    if (Contains(storeroomBoosters, type) || !HasBooster(type))
        return false;
    --Data()->boosters[type];
    auto name = Engine::ToText(type);
    analytics->LogEvent(
        EconomyCategory, PowerupType, Locations::Match3Level, SpendAction, 1, ItemInfo{.name = name, .count = 1});
    eventReporter->LogEvent(GameEvent::ApplyBoosterEvent, Common::ApplyBoosterEventInfo{name});
    Save();
    return true;
}

// ---- taken into a level ----

bool BoosterInventory::TakeBooster(BoosterType type) {
    // Only boosters that left the stock are noted; a free one must not come back as a stored one.
    if (!RemoveBooster(type))
        return false;
    auto& taken = Data()->taken;
    if (!taken)
        taken.emplace();
    taken->push_back(type);
    Save();
    return true;
}

void BoosterInventory::GiveBackTaken() {
    if (!Data() || !Data()->taken)
        return;
    // The note is cleared before the loop, because AddBooster saves. If the game ended halfway, a
    // note still in the save would return the same boosters again.
    auto all = *std::exchange(Data()->taken, {});
    for (auto type : all) {
        AddBooster(type, 1, Locations::Match3Level);
        // Comes after AddBooster, so listeners find the booster already in stock.
        onGivenBack(type);
    }
}

void BoosterInventory::KeepTaken() {
    // Saves only if something had been taken.
    if (std::exchange(Data()->taken, {}))
        Save();
}

// ---- for nothing ----

void BoosterInventory::MakeFree(BoosterType type) {
    // Keeps each type in the list once, so one use ends it.
    if (IsFree(type))
        return;
    freeBoosters.push_back(type);
    OnFreeBoostersChanged();
}

void BoosterInventory::AddAutoApplyBooster(BoosterType type) {
    // RemoveBooster leaves the stock of these types alone.
    if (!Contains(storeroomBoosters, type))
        storeroomBoosters.push_back(type);
}

// ---- saves of older versions ----

void BoosterInventory::AddMigrations() {
    FollowMigrations(*migrationEvents);
    // Loading before the step and saving after it writes the state anew.
    for (auto* id : {"Migration_1_0_2", "Migration_1_3_3"}) {
        AddMigration(std::string(id) + "_BeforeStart", [this] { Load(); });
        AddMigration(std::string(id) + "_Complete", [this] { Save(); });
    }
    // Who had raised animals before they could help gets their boosters.
    AddMigration("Migration_1_4_3_2_BeforeStart", [this] {
        // This step can run before the usual loading, so it fetches the data itself.
        Load();
        if (!Data() || !farm)
            return;
        for (auto kind : farm->KindsRaisedInStoredFarm()) {
            auto type = ToBoosterType(kind);
            // Boosters already unlocked are skipped, so nobody gets the first gift twice.
            if (type != BoosterType::None && !IsBoosterUnlocked(type))
                AddBooster(type, settings->GetBoosterCountApply(type), Locations::Farm);
        }
        Save();
    });
}

}
