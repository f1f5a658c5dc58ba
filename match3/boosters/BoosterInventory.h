#pragma once
#include "framework/core/Offered.h"
#include "framework/link/Migrations.h"
#include "framework/link/TimerManager.h"
#include "framework/persistence/DataController.h"
#include "kinds/AnimalArchetype.h"
#include "kinds/BoosterType.h"

namespace Bramblewick {
class Analytics;
class AnalyticsSources;
class EventReporter;
class IRewardProvider;
struct GrownAnimals;
namespace Bank {
struct IAPActivity;
}
namespace SceneLoading {
class SceneLoader;
}
}

namespace Bramblewick::Match3 {

class BoosterSettings;
struct PlayedLevel;

struct BoosterInventoryState {
    std::map<BoosterType, std::int32_t> boosters;  // a kind that was ever given has an entry, and counts as unlocked
    std::map<Farm::Info::AnimalArchetype, std::shared_ptr<TimerData>> animalBoosterCooldowns;  // see AnimalBoosters
    std::optional<std::vector<BoosterType>> taken;  // into a level that hasn't had its first move
    REFLECT(boosters, animalBoosterCooldowns, taken)
    OPTIONAL(taken)
};

// The boosters that the player owns, saved as "boosters" with each change.
//     Dependency<Match3::BoosterInventory> inventory{this};
//     if (inventory->HasBooster(type) || inventory->IsFree(type)) ...
class BoosterInventory : public DataController<BoosterInventoryState> {
public:
    Event<BoosterType, int> OnBoostersChanged;  // more of a kind, or some given back: the new count
    Event<> OnFreeBoostersChanged;
    Event<BoosterType> onGivenBack;  // see Take
    Event<> onReady;                 // all states are loaded

    int GetBoosterCount(BoosterType type) const;
    bool IsBoosterUnlocked(BoosterType type) const { return Data() && Data()->boosters.contains(type); }
    bool HasBooster(BoosterType type) const { return GetBoosterCount(type) > 0; }
    std::map<BoosterType, int> Boosters() const;

    void AddBooster(BoosterType type, int amount, const std::string& location);  // one of Locations

    // Spends one, and answers whether it came from the count. A free one costs nothing, once; one of the storeroom
    // never.
    bool RemoveBooster(BoosterType type);
    // The same for what is put on the board before the first move. Until that move it comes back by itself when the
    // level is left, or when the game has been ended.
    bool TakeBooster(BoosterType type);
    void GiveBackTaken();
    void KeepTaken();  // the first move is made, or the level won without one: what was taken is used

    // ---- for nothing; not saved ----
    void MakeFree(BoosterType type);  // its next use, until the player is back home
    bool IsFree(BoosterType type) const { return Contains(freeBoosters, type); }
    // Put on the board at the start of each level, for as long as the storeroom event grants them.
    void AddAutoApplyBooster(BoosterType type);
    void ClearAutoApplyBoosters() { storeroomBoosters.clear(); }
    const std::vector<BoosterType>& StoreroomBoosters() const { return storeroomBoosters; }

    const char* componentName() const override { return "boosters"; }
    void OnInjected() override;

protected:
    void Init() override;
    void PutRight(BoosterInventoryState& state) override;

private:
    static bool Contains(const std::vector<BoosterType>& list, BoosterType type) {
        return std::ranges::find(list, type) != list.end();
    }
    void AddMigrations();

    std::vector<BoosterType> freeBoosters, storeroomBoosters;

    Dependency<Analytics> analytics{this};
    Dependency<AnalyticsSources> sources{this};
    Dependency<EventReporter> eventReporter{this};
    Dependency<IRewardProvider> rewards{this};
    Dependency<SceneLoading::SceneLoader> sceneLoader{this};
    Dependency<MigrationEvents> migrationEvents{this};
    Dependency<BoosterSettings> settings{this};
    Offered<PlayedLevel> match3{this};
    Offered<Bank::IAPActivity> purchases{this};
    Offered<GrownAnimals> farm{this};
};

}
