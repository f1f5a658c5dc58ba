#pragma once
#include "framework/core/Container.h"
#include "framework/core/Offered.h"
#include "match3/mechanics/AnimalAbilities.h"
#include "match3/model/Services.h"

namespace Bramblewick::Triggers {
class TriggerSystem;
}

namespace Bramblewick::Match3 {

class AnimalBoosters;
struct BoosterEscalationPack;
class BoosterInventory;
class BoosterSettings;
struct PlayedLevel;
class Match3GameDesign;

// The boosters of the level that is being played: takes them from the inventory and puts them to work. One is taken
// only when it did something.
class LevelBoosterController : public Object, public LevelBoosters {
public:
    // ---- by hand, from the bar ----
    bool ApplyBooster(BoosterType type, Point position);
    bool ApplyBooster(BoosterType type, Point from, Point to);

    BoosterType Animal() const { return ability ? ability->Booster() : BoosterType::None; }  // that helps in this level

    // ---- after OutOfMoves, when the pack is paid ----
    void ApplyBought(const BoosterEscalationPack& pack);

    // ---- the level asks ----
    void Begin(Match3GameController& level) override;
    int ApplyAutoApplyBoosters() override;
    int ApplyPassiveBoosters() override;
    float ApplyAnimalAbilityOnStart() override;
    void OnRetry() override;
    void NotifySwap() override;
    void OnFieldIdle() override;
    void SearchPrompt() override;
    void OnInjected() override;

private:
    using Spend = bool (BoosterInventory::*)(BoosterType);
    Spend SpendAtStart() const;  // a lesson's moves may have come before: then nothing comes back any more
    // Puts their bombs on the board, and spends each kind that finds room there; answers how many did. The first one
    // sets out after so many seconds.
    int Place(const std::vector<BoosterType>& types, Spend spend, float starts = 0);
    bool CanApply() const;
    bool UseAnimalBooster(BoosterType type, bool isFree);
    float ApplyAnimalAbility(BoosterType type, bool tutorial);
    void Count(BoosterType type);  // for the reports of this level
    void Used(BoosterType type);

    Dependency<BoosterInventory> inventory{this};
    Dependency<BoosterSettings> settings{this};
    Dependency<Match3GameDesign> design{this};
    Dependency<AnimalBoosters> animals{this};
    Dependency<AnimalAbilitySettings> abilities{this};
    Dependency<Triggers::TriggerSystem> triggers{this};
    Offered<PlayedLevel> match3{this};
    Ptr<Match3GameController> game;
    std::unique_ptr<AnimalAbilityMechanic> ability;  // of the animal that came along
};

}
