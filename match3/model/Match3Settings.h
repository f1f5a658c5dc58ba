#pragma once
#include "kinds/BoosterType.h"
#include "match3/model/AnimationDurationSettings.h"
#include "match3/model/Cell.h"

// The numbers and lists that every level shares. Their values stand in assets/resources/GameDesign/Match3Settings.json,
// all of them: those here only hold until it is read.
namespace Bramblewick::Match3 {

struct HelpWindowPassiveBoosterRecord {
    int level = 0;
    BoosterType booster = BoosterType::None;
    REFLECT(level, booster)
};

// Situations just before the end of a level that one booster would win. Each is a rule of BoosterPrompter.cpp.
enum class BoosterPromptRule : std::int8_t {
    ColorBomb,     // many chips of the last colour
    SimpleGoal,    // the last few of them
    DropItemChip,  // one chip between the last drop item and its exit
    HiddenObject,  // one or two covers on the last buried thing
    SwapGoal       // the last drop item beside its exit
};
ENUM(BoosterPromptRule, ColorBomb, SimpleGoal, DropItemChip, HiddenObject, SwapGoal)

struct Match3Settings {
    int defaultTickCount = 10;  // ticks of the rules a second
    int maxLives = 5, lifePrice = 100;
    int restoreLifeTime = 1800;  // seconds
    int defaultLives = 5;
    int coinsForExtraMove = 1;
    int rewardCoinDivider = 5;
    int maxProceedLevel = 1000000;
    int dangerMovesThreshold = 5;
    int averageCascadeSize = 12, hugeCascadeSize = 25;  // destroyed chips; nobody asks yet
    float roadsDelay = 0.5f, windDelay = 0.5f;          // seconds until a late road or wind locks the input
    BoosterType retryBooster = BoosterType::DeleteChip;
    int helpWindowMinLives = 1, helpWindowMaxLives = 5, helpWindowMinFailCount = 2, helpWindowMaxFailCount = 4;
    std::vector<HelpWindowPassiveBoosterRecord> helpWindowBoosters;
    std::vector<int> infiniteLivesLevels, dontShowGoalList, dontShowRewardList;
    bool finalCascadeSkipEnabled = true;
    float viewHintDelay = 4;
    bool newFinalCascadeTrigger =
        false;  // the final cascade acts on an idle field, instead of when all animations are over
    bool finalCascadeBlockMatches = true;
    int swapActivationDelay = 3;                            // ticks until a bonus that was swapped goes off
    int FGIterations = 100, FGMatchResolveIterations = 20;  // attempts to make a start board
    bool StoppableBlockersEnabled = false;
    std::vector<BlockerType> StoppableBlockers;  // these shade what lies behind them from an explosion
    bool FieldHideEnabled = true;
    float FieldHideDuration = 1;
    std::vector<BoosterPromptRule> boosterPromptRules;
    float gravityLockTimer = 1.8f;  // seconds from the pig's arrival, 1.3 before its bang, until chips fall in
    REFLECT(defaultTickCount, maxLives, lifePrice, restoreLifeTime, defaultLives, coinsForExtraMove, rewardCoinDivider,
        maxProceedLevel, dangerMovesThreshold, averageCascadeSize, hugeCascadeSize, roadsDelay, windDelay, retryBooster,
        helpWindowMinLives, helpWindowMaxLives, helpWindowMinFailCount, helpWindowMaxFailCount, helpWindowBoosters,
        infiniteLivesLevels, dontShowGoalList, dontShowRewardList, finalCascadeSkipEnabled, viewHintDelay,
        newFinalCascadeTrigger, finalCascadeBlockMatches, swapActivationDelay, FGIterations, FGMatchResolveIterations,
        StoppableBlockersEnabled, StoppableBlockers, FieldHideEnabled, FieldHideDuration, gravityLockTimer,
        boosterPromptRules)

    int Ticks(float seconds) const { return int(seconds * float(defaultTickCount)); }
    int RoadsDelayTicks() const { return Ticks(roadsDelay); }
    int WindDelayTicks() const { return Ticks(windDelay); }
    int GravityLockTimer() const { return Ticks(gravityLockTimer); }

    BoosterType GetHelpWindowBooster(int level, int lives, int failCount) const;
    bool IsInfiniteLivesLevel(int level) const { return Has(infiniteLivesLevels, level); }
    bool ShowGoalList(int level) const { return !Has(dontShowGoalList, level); }
    bool ShowReward(int level) const { return !Has(dontShowRewardList, level); }

private:
    static bool Has(const std::vector<int>& list, int n) {
        return std::find(list.begin(), list.end(), n) != list.end();
    }
};

enum class DifficultyLevel : std::int8_t { None, Normal, Hard };
ENUM(DifficultyLevel, None, Normal, Hard)
struct LevelDifficultyData {
    int Level = 0;
    DifficultyLevel Difficulty = DifficultyLevel::Normal;
    REFLECT(Level, Difficulty)
};

// Which levels are hard, by the player's group and place.
struct DifficultyConfiguration {
    std::vector<LevelDifficultyData> defaultFarmData, adventureData, firstGroupData, secondGroupData, offlineGroupData;
    REFLECT(defaultFarmData, adventureData, firstGroupData, secondGroupData, offlineGroupData)
    DifficultyLevel GetDifficultyLevel(bool inAdventure, int level, std::string_view userGroup) const;
    bool IsHardLevel(bool inAdventure, int level, std::string_view userGroup) const {
        return GetDifficultyLevel(inAdventure, level, userGroup) == DifficultyLevel::Hard;
    }
};

// Which bonuses a chip of a colour may carry; the first is its usual one.
struct ChipToBonusMap {
    struct Entry {
        ChipType chipType = ChipType::None;
        std::vector<ChipBonusType> bonusTypes;
        REFLECT(chipType, bonusTypes)
    };
    std::vector<Entry> entries;
    REFLECT(entries)
    bool ChipTypeHasBonus(ChipType chip, ChipBonusType bonus) const;
    ChipBonusType GetDefaultBonus(ChipType chip) const;  // throws for a chip without an entry
private:
    const Entry& Find(ChipType chip) const;
};

struct HintOutlineSettings {
    bool enabled = true, showFX = true;
    std::string fxKey = "hintOutline";
    float fxSpeed = 3;
    int fxCount = 2;
    REFLECT(enabled, showFX, fxKey, fxSpeed, fxCount)
};

// ---- Which rules apply, and in which order ----

struct PositionMechanicContainer {
    std::vector<PositionMechanic> mechanics = Usual();
    REFLECT(mechanics)
private:
    static std::vector<PositionMechanic> Usual();  // all of them, in the order of their names
};

enum class ExplosionPattern : std::int8_t {
    None,
    Horizontal,
    Vertical,
    AOEStage1,
    AOEStage2,
    AOEComboStage2,
    ColorBomb,
    ColorBottle,
    Seeker,
    BoxWithSeekers,
    TwoLines,
    LineAndBomb,
    TwoBombs,
    ColorBombAndNotBonus,
    ColorBombAndBonus,
    TwoColorBombs,
    SeekerWithBonus,
    TwoSeekers
};
ENUM(ExplosionPattern, None, Horizontal, Vertical, AOEStage1, AOEStage2, AOEComboStage2, ColorBomb, ColorBottle, Seeker,
    BoxWithSeekers, TwoLines, LineAndBomb, TwoBombs, ColorBombAndNotBonus, ColorBombAndBonus, TwoColorBombs,
    SeekerWithBonus, TwoSeekers)

// What goes off as what.
struct ExplosionMechanicConfiguration {
    struct BonusEntry {
        ChipBonusType bonusType{};
        ExplosionPattern explosionType{};
        REFLECT(bonusType, explosionType)
    };
    struct CombinationEntry {
        CombinationType combinationType;
        ExplosionPattern explosionType{};
        REFLECT(combinationType, explosionType)
    };
    std::vector<BonusEntry> Bonuses;
    std::vector<CombinationEntry> Combos;
    REFLECT(Bonuses, Combos)
};

// What a seeker flies to, the most wanted first.
enum class SeekerPriority : std::int8_t {
    BlockerDropItem,
    ChipDropItem,
    GoalUnderBlocker,
    GoalChip,
    FirstLevelGrassOnGoal,
    RandomSecondLevelGrass,
    MovesChip,
    BonusChip,
    OpenSeekerBox,
    RandomPoint
};
ENUM(SeekerPriority, BlockerDropItem, ChipDropItem, GoalUnderBlocker, GoalChip, FirstLevelGrassOnGoal,
    RandomSecondLevelGrass, MovesChip, BonusChip, OpenSeekerBox, RandomPoint)
struct SeekerSettings {
    std::vector<SeekerPriority> priorities;
    REFLECT(priorities)
};

enum class BonusPattern : std::int8_t { Line5, CrossRoads, Line4, Square };
ENUM(BonusPattern, Line5, CrossRoads, Line4, Square)
struct CreateBonusPatternContainer {
    ChipType defaultBonusChipType = ChipType::Colorless;  // only colourless bonuses go off when they are moved
    bool defaultChipTypeActive = true;
    std::vector<BonusPattern> bonusPatterns;
    REFLECT(defaultBonusChipType, defaultChipTypeActive, bonusPatterns)
};

enum class PatternType : std::int8_t { Three, Quad, Four, Cross, Five, BonusCombination, BonusActivation };
ENUM(PatternType, Three, Quad, Four, Cross, Five, BonusCombination, BonusActivation)
struct PatternPossibilitySettings {  // which moves a hint prefers
    std::vector<PatternType> priorityOrder;
    REFLECT(priorityOrder)
};

struct LogSettings {  // which changes of the board are written to the log, and how
    bool enabled = false;
    struct Entry {
        std::string key, format;
        REFLECT(key, format)
    };
    std::vector<Entry> entries;
    struct TypeLog {
        std::string typeName;
        bool enabled = false;
        REFLECT(typeName, enabled)
    };
    std::vector<TypeLog> types;
    REFLECT(enabled, entries, types)
    bool CanLogMod(std::string_view typeName) const;  // the first entry for the name holds
    std::string Format(
        std::string_view key, const std::string& a, const std::string& b) const;  // empty without such a key
};

// All of them. Read-only in play, so that many levels may share one.
struct Match3Assets {
    Match3Settings settings;
    DifficultyConfiguration difficulty;
    ChipToBonusMap chipToBonus;
    HintOutlineSettings hintOutline;
    PositionMechanicContainer damage;
    ExplosionMechanicConfiguration explosions;
    SeekerSettings seekers;
    CreateBonusPatternContainer bonuses;
    PatternPossibilitySettings hints;
    AnimationDurationSettings durations;
    LogSettings log;
    REFLECT(settings, difficulty, chipToBonus, hintOutline, damage, explosions, seekers, bonuses, hints, durations, log)

    // As the game has them, for tools: from the folder with the built-in content, "assets/resources".
    static std::unique_ptr<const Match3Assets> Read(const std::string& resources);
};
}
