#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "match3/mechanics/Level.h"

// What an animal of the farm does for its player in a level.
namespace Bramblewick::Match3 {

enum class AnimalAbilityKind : std::int8_t {
    PeriodicExplosion,  // the pig: a bang, and another one when the moves have run out
    RandomChipDestroy,  // the cow: all chips of one colour go
    PowerSeeker,        // the sheep: seekers fly to more targets
    ExtraMoves,         // the chicken
    MockBonusExplosion  // the horse: line bonuses clear a row and a column
};
ENUM(AnimalAbilityKind, PeriodicExplosion, RandomChipDestroy, PowerSeeker, ExtraMoves, MockBonusExplosion)

class AnimalAbilitySettings : public BaseSettingsAsset {  // assets/resources/GameDesign/AnimalAbilitySettings.json
public:
    struct AbilityConfig {
        Match3::BoosterType BoosterType{};
        AnimalAbilityKind Ability{};
        REFLECT(BoosterType, Ability)
    };
    struct AbilityTutorialTarget {  // where a lesson wants the bang
        Match3::BoosterType BoosterType{};
        Point Target;
        REFLECT(BoosterType, Target)
    };
    struct AbilitySize {
        Match3::BoosterType BoosterType{};
        Point Size;
        REFLECT(BoosterType, Size)
    };
    std::vector<AbilityConfig> configs;
    std::vector<AbilityTutorialTarget> TutorialTargets;
    std::vector<AbilitySize> Sizes;
    std::string HorseChipsMockKey;  // of View/ChipSettings: how line bonuses look with the horse's help
    REFLECT(configs, TutorialTargets, Sizes, HorseChipsMockKey)
};

// One of them. It acts at the start of the level, and those that say so again later.
class AnimalAbility {
public:
    BoosterType Booster = BoosterType::None;
    bool runOnFinish = false;  // once more when no move is left and the level isn't won
    int period = 0;            // moves after which it acts again; 0: it doesn't, like all of today's

    virtual ~AnimalAbility() = default;
    virtual void Apply(Level& level) = 0;
    virtual const AnimationQueue::Duration& Time(const AnimationDurationSettings& durations) const = 0;

    // nullptr for a booster that the settings don't list.
    static std::unique_ptr<AnimalAbility> Make(const AnimalAbilitySettings& settings, BoosterType type, bool tutorial);
};

// Decides when the ability acts. The board waits meanwhile.
class AnimalAbilityMechanic : public Engine::Object {
public:
    AnimalAbilityMechanic(Match3GameController& game, std::unique_ptr<AnimalAbility> ability);
    std::function<void(BoosterType)> onUsed;
    float ApplyOnStart();  // returns the seconds until the player may begin
    void NotifySwap() { needExecute = ability->period > 0; }
    void OnFieldIdle();
    BoosterType Booster() const { return ability->Booster; }

private:
    void Execute();
    void Apply();
    Match3GameController& game;
    std::unique_ptr<AnimalAbility> ability;
    bool needExecute = false, startExecuted = false, finishExecuted = false;
    long due = -1;  // from when on it acts, in steps of the timeline; -1: not announced
};

namespace FieldModifications {

struct PigExplosion {
    Point center;
    std::vector<Point> points;
    int timer = 0;  // ticks for which nothing falls into them
    Delays delays{};
    void Modify(Level&);
};
struct DestroyRandomChips {
    std::vector<Point> points;
    Delays delays{};
    void Modify(Level&);
};
// For the rest of the level.
struct PowerSeeker {
    int newSeekerCount = 2, newSeekerComboCount = 5;
    Delays delays{};
    void Modify(Level&);
};
struct ApplyMoves {
    int newMoves = 3;
    Delays delays{};
    void Modify(Level&);
};
// For the rest of the level these bonuses look alike, and go off as the entries say.
struct MockBonuses {
    std::vector<ExplosionMechanicConfiguration::BonusEntry> bonusEntries;
    std::string mockKey;
    Delays delays{};
    void Modify(Level&);
};

}

}
