#pragma once
#include "framework/core/Callback.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"
#include "framework/link/TimerManager.h"
#include "kinds/AnimalBoosters.h"
#include "match3/boosters/GrownAnimals.h"
#include <set>

namespace Bramblewick {
struct Wallet;
class UiManager;
namespace Features {
class FeatureManager;
}
namespace Farm {
class FarmViewEventQueue;
}
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Match3 {

class AnimalBoosterSettings;
class BoosterInventory;
class BoosterSettings;
struct AnimalBoosterUnlockViewData;
struct PlayedLevel;
using Farm::Info::AnimalArchetype;

// The animals that help in the levels. The first grown one of a kind brings its booster; when that is used up the
// animals rest, for hours of the server's clock, and bring new ones. Counts and rests are kept by the BoosterInventory.
class AnimalBoosters : public Object {
public:
    void OnInjected() override;

    // Kinds with a grown animal, as the first of each came to the farm.
    const std::vector<AnimalArchetype>& Kinds() const { return kinds; }
    bool CouldUseAnimal(AnimalArchetype kind) const;  // it doesn't rest
    bool IsAnyAnimalBoosterReadyToUse() const;
    std::shared_ptr<const TimerData> GetAnimalTimer(AnimalArchetype kind) const;  // nullptr: it doesn't rest
    AnimalArchetype GetFirstCooldownedAnimal() const;                             // None when all are awake

    // ---- for the running level ----
    bool StartAnimalCooldown(BoosterType type);  // when its last one is used; false for a kind that isn't on the farm
    void DropAnimalCooldown(BoosterType type);   // the booster was given back

    // ---- ending a rest; the booster is there afterwards ----
    int GetAnimalBoosterResetCooldownCost(AnimalArchetype kind) const;  // diamonds; falls as time goes by, 0: awake
    // With too few diamonds the bank opens, and the rest is ended after it, at the price of that moment. done: it is
    // ended.
    void TryResetAnimalCooldown(AnimalArchetype kind, bool resetForFree, Callback<> done);
    void ResetAllCooldowns();

    // ---- windows ----
    // What the choice hasn't shown yet as new and as awake again.
    std::set<BoosterType> UnlockedAnimalBoosters, RechargedAnimalBoosters;
    void ShowAnimalBoosters(Callback<> onClose);                      // the choice for the started level
    void ShowUnlockWindow(AnimalArchetype kind, Callback<> onClose);  // "The pigs can help you in the levels now!"
    bool IsAnnounced(AnimalArchetype kind) const;                     // by that window

private:
    void Init();
    void UpdateKinds();
    void OnAnimalGrown(const GrownAnimals::Animal& animal);
    AnimalBoosterUnlockViewData Announcement(AnimalArchetype kind) const;
    TimeSpan GetAnimalBoosterCooldown(AnimalArchetype kind) const;
    void EndFinishedCooldowns();
    void EndCooldown(AnimalArchetype kind, bool recharge);
    void CountCooldowns();

    std::vector<AnimalArchetype> kinds;

    Dependency<BoosterInventory> inventory{this};
    Dependency<BoosterSettings> boosterSettings{this};
    Dependency<AnimalBoosterSettings> settings{this};
    Dependency<TimerManager> timers{this};
    Dependency<Wallet> wallet{this};
    Dependency<UiManager> uiManager{this};
    Dependency<Features::FeatureManager> features{this};
    Dependency<Triggers::TriggerSystem> triggers{this};
    Reference<Farm::FarmViewEventQueue> farmViewEvents{this};
    Offered<PlayedLevel> match3{this};
    Offered<GrownAnimals> farm{this};
};

}
