#pragma once
#include "match3/mechanics/Level.h"
#include "match3/mechanics/PossibleMoves.h"

// The rules that look at the board and decide what happens next. The field controller owns them and fixes their order.
namespace Bramblewick::Match3 {

struct FieldMechanic {
    explicit FieldMechanic(Level& l) : level(l), field(l.field) {}
    FieldMechanic(const FieldMechanic&) = delete;

protected:
    Level& level;
    Field& field;
};

// A swap by hand: two bonuses combine, or one goes off, or a match comes about, or the chips go back.
struct SwapMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    static bool CanSwapPositions(const Field& field, Point from, Point to);
    void Process(Point from, Point to);
    bool IsMoveGivesMatch(Point from, Point to);

private:
    std::vector<MatchLine> matches;
};

// Bonuses that wait, cells that are locked for a while, and taps on bonuses.
struct BonusChipMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    bool bonusesBlocked = false;
    void UpdateTimers();
    bool CanActivateBonus(Point p) const { return field.IsSwapAllowed(p) && field.IsApplicableBonus(p); }
    void DoubleTapActivate(Point p);
};

// Matches become bonuses, by the patterns of the settings in their order; what is left is removed.
struct CreateBonusMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    bool Process(bool mechanicsLocked, bool search, bool combinations);  // whether anything was found
    bool HasMatches() const { return lastFoundMatches > 0; }

private:
    bool ActivateCombinations();
    bool FindMatches(bool shouldDestroy);
    void CheckLines(BonusPattern pattern);
    void CheckCrosses();
    bool CouldCreateBonus(const std::vector<Point>& points) const;
    void MakeBonus(BonusPattern pattern, std::vector<Point> shape);
    Point CalculateNewBonusPosition(const std::vector<Point>& shape) const;
    std::vector<MatchLine> matches;
    int lastFoundMatches = 0;
};

// The start board: colours for what the level leaves open, with no match yet and a move to begin with.
struct FieldGenerator : FieldMechanic {
    FieldGenerator(Level& level, const PossibleMoveCalculator& c) : FieldMechanic(level), calculator(c) {}
    void Process();

private:
    void Generate(const std::vector<BaseChip>& authored);
    void FillGroups();
    void FixMatches(const std::vector<BaseChip>& authored, const std::vector<MatchLine>& matches);
    const PossibleMoveCalculator& calculator;
};

enum class CascadeSize : std::int8_t { Empty, Small, Medium, Large };

struct CascadeCounter : FieldMechanic {  // the chips that one move destroys
    using FieldMechanic::FieldMechanic;
    void BeginCount() {
        if (!active) {
            active = true;
            destroyed = 0;
        }
    }
    void EndCount() { active = false; }
    void Process();
    int GetResult() const { return destroyed; }
    CascadeSize GetCascadeSize(int count) const;

private:
    int destroyed = 0;
    bool active = false;
};

// Gravity: each chip moves by one cell a tick, straight if it can, else diagonally into what nothing feeds from above.
struct FallMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    bool IterateFalling();  // one pass; whether anything moved
    void LandChips();       // those that have moved and will not move on
    bool WouldFall(Point p) const { return WouldFallForward(p) || WouldFallDiagonally(p); }

private:
    bool CheckFallAbility(Point to) const;
    Point FindNextPosition(Point p, const Chip& chip) const;
    bool hasGrass = field.Any([](Point, const Chip&, const Cell& c) { return c.Blocker.IsTypeOf(BlockerType::Grass); });
    bool allDown =
        !field.Any([](Point, const Chip&, const Cell& c) { return c.IsFieldish() && c.Direction != Direction::Down; });
    bool WouldFallForward(Point p) const;
    bool WouldFallDiagonally(Point p) const;
    bool CanFallDiagonally(Point from, Point to) const;
    bool IsFallingFromTop(Point origin, Point to) const;
};

struct TeleportMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    void Process();
};

// Exits for drop items, and spawners for new chips.
struct SpawnMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    void ProcessDropSpots();
    void Process();

private:
    struct ReadyDropItem {
        BaseChip chip;
        std::vector<Point> spawns;
    };
    void Release(std::vector<ScriptedChip>& items, bool allowNegative);
    std::vector<ReadyDropItem> dropItemChips;  // released, waiting for a free spawner
    std::vector<int> spawnToDropItem;          // by spawner, in this step; -1
};

// Lilies that carry chips along a road after each move.
struct RoadMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    void NotifySwap() {
        if (!field.Roads.empty())
            ++swapsCount;
    }
    void Process();

private:
    void LockInput(bool lock);
    int swapsCount = 0, timer = 0;
    bool timing = false;
};

// A wind that blows the row or column of a swap one cell on.
struct WindMechanic : FieldMechanic {
    using FieldMechanic::FieldMechanic;
    void NotifySwap(Point from, Point to);
    void Process();

private:
    void ShiftChips();
    void LockInput(bool lock);
    enum class WindState : std::int8_t { Idle, Timer, Shifting } state = WindState::Idle;
    Point from, to;
    int timer = 0;
};

// Bushes grow after a move that has destroyed none.
struct BushSpawnMechanic : FieldMechanic {
    BushSpawnMechanic(Level& level, BlockerType type);
    void OnSwap();
    void Process();

private:
    std::vector<Point> Bushes() const;
    BlockerType type;
    bool hasBush, search = false;
    int lastApplyMove = 0;
    std::vector<Point> bushPlates;
};

struct BlockerRecoverMechanic : FieldMechanic {  // a lily that was hit once heals
    using FieldMechanic::FieldMechanic;
    void Process();
};

struct TriggerMechanic : FieldMechanic {  // bombs that count moves
    using FieldMechanic::FieldMechanic;
    void NotifySwap();
    void Process();
};

enum class ShuffleResult : std::int8_t { None, Success, Failure, NoMoves, NoChips };
struct ShuffleMechanic : FieldMechanic {
    ShuffleMechanic(Level& level, const PossibleMoveCalculator& c) : FieldMechanic(level), calculator(c) {}
    ShuffleResult DoProcess();

private:
    const PossibleMoveCalculator& calculator;
};

}
