#pragma once
#include "match3/model/Layers.h"
#include <memory>
#include <optional>
#include <utility>

namespace Bramblewick::Match3 {

// Levels hold the names. The order matters to questions such as IsSimpleChip.
enum class ChipType : std::int8_t {
    Random = -1,  // in levels: a colour of the level, chosen when the field is made
    None = 0,
    Orange = 1,
    Pink = 2,
    Blue = 3,
    Green = 4,
    Red = 5,
    Purple = 6,
    DropItem = 7,
    ColorBomb = 9,
    MovingBox = 10,
    ChipGoalPlace = 11,
    FieldResource = 12,
    Move1 = 13,
    Move2 = 14,
    Move3 = 15,
    Move5 = 16,
    CheapCoin = 17,
    ExpensiveCoin = 18,
    Secateurs = 20,
    MovingBox2 = 21,
    Colorless = 22,
    Honey = 23,
    HorseShoe = 30
};
ENUM(ChipType, Random, None, Orange, Pink, Blue, Green, Red, Purple, DropItem, ColorBomb, MovingBox, ChipGoalPlace,
    FieldResource, Move1, Move2, Move3, Move5, CheapCoin, ExpensiveCoin, Secateurs, MovingBox2, Colorless, Honey,
    HorseShoe)

enum class ChipBonusType : std::int8_t {
    None,
    Horizontal,
    Vertical,
    AOEStage1,
    ColorBomb,
    TempCrutch,
    AOEStage2,
    Seeker,
    AOEComboStage2,
    BoxWithSeekers,
    Bottle,
    MoveTrigger
};
ENUM(ChipBonusType, None, Horizontal, Vertical, AOEStage1, ColorBomb, TempCrutch, AOEStage2, Seeker, AOEComboStage2,
    BoxWithSeekers, Bottle, MoveTrigger)

enum class ChipBonusState : std::int8_t {
    Inactive,
    Activated,  // has gone off and is being exploded
    Waiting     // goes off when its timer has run out
};
ENUM(ChipBonusState, Inactive, Activated, Waiting)

// The handshake with the view: a command puts a chip into a busy state, the end of its animation into the matching
// end state, and the tick settles that: back to Stop, or off the field.
enum class ChipState : std::int8_t {
    Stop = 0,
    Dismiss = 1,
    DismissEnd = 2,
    Fall = 3,
    FallFinishingEnd = 4,
    Move = 5,
    MoveEnd = 6,
    Shuffle = 7,
    ShuffleEnd = 8,
    PutIntoSpawn = 9,
    PutIntoSpawnEnd = 10,
    Create = 11,
    CreateEnd = 12,
    FallEnd = 15,
    FallFinishing = 16,
    MoveOnRoad = 17,
    MoveInRoadEnd = 18,
    PutTogether = 20
};
ENUM(ChipState, Stop, Dismiss, DismissEnd, Fall, FallFinishingEnd, Move, MoveEnd, Shuffle, ShuffleEnd, PutIntoSpawn,
    PutIntoSpawnEnd, Create, CreateEnd, FallEnd, FallFinishing, MoveOnRoad, MoveInRoadEnd, PutTogether)

constexpr ChipState EndOf(ChipState busy) {
    using enum ChipState;
    switch (busy) {
    case Dismiss: return DismissEnd;
    case Fall: return FallEnd;
    case FallFinishing: return FallFinishingEnd;
    case Move: return MoveEnd;
    case Shuffle: return ShuffleEnd;
    case PutIntoSpawn: return PutIntoSpawnEnd;
    case Create: return CreateEnd;
    case MoveOnRoad: return MoveInRoadEnd;
    default: return busy;
    }
}
constexpr unsigned Bit(ChipState s) { return 1u << int(s); }
template <class... S> constexpr bool IsOneOf(ChipState s, S... states) { return Bit(s) & (Bit(states) | ...); }

constexpr bool IsSimpleChip(ChipType t) { return t >= ChipType::Orange && t <= ChipType::Purple; }
constexpr bool IsMatchable(ChipType t) {
    return IsSimpleChip(t) || t == ChipType::Secateurs || t == ChipType::HorseShoe;
}
inline constexpr ChipType simpleChipTypes[] = {
    ChipType::Orange, ChipType::Pink, ChipType::Blue, ChipType::Green, ChipType::Red, ChipType::Purple};
// What a hit simply removes; everything else has a way of its own to go.
constexpr bool IsDismissable(ChipType t) {
    return IsSimpleChip(t) || t == ChipType::ColorBomb || t == ChipType::Secateurs || t == ChipType::Colorless ||
        t == ChipType::HorseShoe;
}
constexpr bool IsMovingBox(ChipType t) { return t == ChipType::MovingBox || t == ChipType::MovingBox2; }
constexpr bool IsMovesChip(ChipType t) { return t >= ChipType::Move1 && t <= ChipType::Move5; }
constexpr bool IsCoinChip(ChipType t) { return t == ChipType::CheapCoin || t == ChipType::ExpensiveCoin; }
int GetAdditionalMoves(ChipType t);

constexpr bool IsMatchable(ChipBonusType b) {
    return b == ChipBonusType::None || b == ChipBonusType::ColorBomb || b == ChipBonusType::BoxWithSeekers ||
        b == ChipBonusType::MoveTrigger;
}
constexpr bool IsSwappable(ChipBonusType b) {
    return b != ChipBonusType::TempCrutch && b != ChipBonusType::AOEStage2 && b != ChipBonusType::Bottle;
}
constexpr bool CanCombineWithColorBomb(ChipBonusType b) {
    return b != ChipBonusType::TempCrutch && b != ChipBonusType::Bottle && b != ChipBonusType::MoveTrigger;
}
constexpr bool CanCombine(ChipBonusType b) { return CanCombineWithColorBomb(b) && b != ChipBonusType::BoxWithSeekers; }
constexpr bool IsLineType(ChipBonusType b) { return b == ChipBonusType::Horizontal || b == ChipBonusType::Vertical; }

// The kind of a chip: what it is and what it does when it goes off.
struct BaseChip {
    ChipType type = ChipType::None;
    ChipBonusType bonusType = ChipBonusType::None;
    bool IsBonus() const { return bonusType != ChipBonusType::None; }
    bool operator==(const BaseChip&) const = default;
    std::string ToString() const;
    REFLECT(type, bonusType)
};

// Whether there are chips of this kind. Levels may name any pair; the rules rely on those that exist.
bool IsKindOfChip(BaseChip chip);

// The other partner of a combination: its kind and where it was.
struct ComboChip {
    BaseChip baseChip;
    Point point = Point::Default;
};

// An unordered pair of bonuses.
struct CombinationType {
    ChipBonusType first = ChipBonusType::None, second = ChipBonusType::None;
    bool operator==(const CombinationType& o) const {
        return (first == o.first && second == o.second) || (first == o.second && second == o.first);
    }
    REFLECT(first, second)
};

struct ChipMove {
    Point startPos, endPos;
    ChipMove Inverted() const { return {endPos, startPos}; }
    auto operator<=>(const ChipMove&) const = default;
};

// ---- Marks on a chip ----
struct ColorBottleData {
    int value = 0, target = 0;
    bool IsFull() const { return target >= 1 && value >= target; }
    float NormalValue() const { return target ? float(value) / float(target) : 0; }
    void Fill(int delta) { value = std::clamp(value + delta, 0, std::max(target, 0)); }
};
enum class ChipMark : std::uint8_t {
    ColorBottleSource = 1,         // has filled a bottle and fills no other
    DestroyedByDeleteBooster = 2,  // a bottle so marked goes off even when not full
    Counted = 8,                   // among those that a cascade has destroyed
    ColorBombTarget = 4            // a colour bomb reaches for it: seekers look elsewhere
};

class Chip;

// Chips are handed from cell to cell, and callbacks hold on to theirs: counted, without atomics, and reused by their
// pool.
class ChipPtr {
    Chip* chip = nullptr;

public:
    ChipPtr() = default;
    explicit ChipPtr(Chip* c);
    ChipPtr(const ChipPtr& o) : ChipPtr(o.chip) {}
    ChipPtr(ChipPtr&& o) noexcept : chip(std::exchange(o.chip, nullptr)) {}
    ChipPtr& operator=(ChipPtr o) noexcept {
        std::swap(chip, o.chip);
        return *this;
    }
    ~ChipPtr();
    Chip* get() const { return chip; }
    Chip* operator->() const { return chip; }
    Chip& operator*() const { return *chip; }
    explicit operator bool() const { return chip; }
    bool operator==(const ChipPtr&) const = default;
};

class ChipPool {
public:
    ~ChipPool();
    ChipPtr Make(BaseChip kind = {}, Barrier barrier = {});
    ChipPool() = default;
    ChipPool(const ChipPool&) = delete;

private:
    friend class ChipPtr;
    Chip* Take();
    std::vector<std::unique_ptr<Chip[]>> blocks;
    Chip* free = nullptr;
};

// What lies in a cell. An empty cell holds a chip of type None, never nothing.
class Chip {
    // What every look at the board reads stands together.
    BaseChip baseChip;

public:
    ChipState State = ChipState::Stop;
    ChipBonusState BonusState = ChipBonusState::Inactive;

private:
    bool forceRemoveByExplosion = false, blockRemoveByExplosion = false;
    std::uint8_t marks = 0;
    int holders = 0;

public:
    Match3::Barrier Barrier;

    // ---- kind ----
    ChipType Type() const { return baseChip.type; }
    ChipBonusType BonusType() const { return baseChip.bonusType; }
    BaseChip Base() const { return baseChip; }
    void SetType(ChipType t) { baseChip.type = t; }
    void SetBonusType(ChipBonusType b) { baseChip.bonusType = b; }
    void SetKind(BaseChip kind) { baseChip = kind; }

    // The animation of a busy state is over. A chip that has meanwhile begun something else, as to vanish, goes on with
    // that.
    void Finish(ChipState busy) {
        if (State == busy)
            State = EndOf(busy);
    }
    Point SlidFrom = Point::Default;  // where its last step was diagonal: it doesn't slide back there
    std::uint8_t Detours =
        0;  // slides and teleports since the last move: one that never finds a place stays at last where it is
    static constexpr int maxDetours = 40;
    int Timer = 0;                   // ticks until a Waiting bonus goes off
    int MoveTimer = 0;               // moves until a MoveTrigger reacts
    std::optional<BaseChip> Child;   // born in this chip's place when it goes
    std::optional<ComboChip> Combo;  // the combination that it carries
    std::optional<ColorBottleData> ColorBottle;

    void AddMark(ChipMark m) { marks |= std::uint8_t(m); }
    bool HasMark(ChipMark m) const { return marks & std::uint8_t(m); }

    // ---- removal by explosion; a chip under a barrier ignores these ----
    void AllowRemoveByExplosion() {
        if (!HasBarrier())
            forceRemoveByExplosion = true;
    }
    void BlockRemoveByExplosion() {
        if (!HasBarrier())
            blockRemoveByExplosion = true;
    }
    void UnlockRemoveByExplosion() {
        if (!HasBarrier())
            blockRemoveByExplosion = false;
    }
    // It was to go, but something on it took the hit, as a chain does: from now on it is a chip like any other.
    void StayAfterAll() {
        if (!IsOneOf(State, ChipState::Dismiss, ChipState::DismissEnd) && IsBonusInactive()) {
            forceRemoveByExplosion = blockRemoveByExplosion = false;
            marks &= std::uint8_t(~unsigned(ChipMark::DestroyedByDeleteBooster));
        }
    }
    bool MarkedToForceRemove() const { return forceRemoveByExplosion; }
    bool Blocked() const { return Exists() && blockRemoveByExplosion && !forceRemoveByExplosion; }

    // ---- what the mechanics may do with it ----
    bool IsQuiet() const {  // nothing happens to it or will by itself, as with most chips most of the time
        return !(int(State) | int(BonusState) | int(Barrier.State()));
    }
    bool Exists() const { return Type() != ChipType::None; }
    // Something else may take its place: a ladybird, honey pot or "+3" would be lost with all that it is worth.
    bool IsReplaceable() const { return !Exists() || IsDismissable(Type()); }
    bool IsStop() const { return State == ChipState::Stop; }
    bool IsAllowState() const {
        return IsOneOf(
            State, ChipState::Stop, ChipState::FallFinishingEnd, ChipState::MoveEnd, ChipState::MoveInRoadEnd);
    }
    bool IsStateFallAllowed() const {
        return IsOneOf(State, ChipState::Stop, ChipState::FallFinishingEnd, ChipState::MoveEnd, ChipState::ShuffleEnd,
            ChipState::CreateEnd, ChipState::FallEnd, ChipState::MoveInRoadEnd);
    }
    bool CanFall() const { return Exists() && IsStateFallAllowed() && BonusState != ChipBonusState::Activated; }
    bool IsMatchAllowed() const {
        return Match3::IsMatchable(Type()) && IsAllowState() && BonusState == ChipBonusState::Inactive &&
            Match3::IsMatchable(BonusType());
    }
    bool IsSwapAllowed() const {
        return IsStop() && BonusState == ChipBonusState::Inactive && IsSwappable(BonusType()) && !HasBarrier();
    }
    bool IsBoosterActivateAllowed() const { return IsAllowState() && BonusState == ChipBonusState::Inactive; }
    bool IsBonus() const { return baseChip.IsBonus(); }
    bool IsBonusInactive() const { return BonusState == ChipBonusState::Inactive; }
    bool IsBonusActivated() const { return BonusState == ChipBonusState::Activated; }
    bool CanActivateBonus() const;
    bool IsBonusActivationAllowed() const { return CanActivateBonus() && IsRemovableByExplosion() && !HasBarrier(); }
    bool IsRemovableByExplosion() const {
        if (IsDropItem() || ((blockRemoveByExplosion || IsColorBomb()) && !forceRemoveByExplosion))
            return false;
        return !IsColorBottle() || ColorBottleCanActivate();
    }
    bool HasBarrier() const { return Barrier.Type() != BarrierType::None && Barrier.Value() > 0; }
    bool CanExplodeBarrier() const {
        return HasBarrier() && IsAllowState() && (!blockRemoveByExplosion || forceRemoveByExplosion) &&
            BonusState != ChipBonusState::Activated;
    }
    bool IsColorBomb() const { return Type() == ChipType::ColorBomb && BonusType() == ChipBonusType::ColorBomb; }
    bool IsColorBombComboAllowed() const {
        return Exists() && CanCombineWithColorBomb(BonusType()) && !IsDropItem() && !IsColorBomb() && IsBonusInactive();
    }
    bool IsColorBottle() const { return BonusType() == ChipBonusType::Bottle; }
    bool ColorBottleCanActivate() const {
        return IsColorBottle() &&
            ((ColorBottle && ColorBottle->IsFull()) || HasMark(ChipMark::DestroyedByDeleteBooster));
    }
    bool IsDropItem() const { return Type() == ChipType::DropItem; }
    bool IsMovingBox() const { return Match3::IsMovingBox(Type()); }
    bool IsMovesChip() const { return Match3::IsMovesChip(Type()); }
    bool IsMoveTrigger() const { return BonusType() == ChipBonusType::MoveTrigger; }
    std::string ToString() const;  // "T:Red/S:Stop/B:None/BS:Inactive"

private:
    friend class ChipPtr;
    friend class ChipPool;
    ChipPool* pool = nullptr;
    Chip* nextFree = nullptr;
};

inline ChipPtr::ChipPtr(Chip* c) : chip(c) {
    if (chip)
        ++chip->holders;
}
inline ChipPtr::~ChipPtr() {
    if (chip && --chip->holders == 0) {
        chip->nextFree = chip->pool->free;
        chip->pool->free = chip;
    }
}

// ---- The level's scripted sequence of new chips ----
struct ChipStackItem {
    ChipType Type = ChipType::None;
    ChipBonusType BonusType = ChipBonusType::None;
    REFLECT(Type, BonusType)
};
struct ChipStack {
    bool Enabled = false, Looped = false;
    std::vector<ChipStackItem> Items;
    int Iteration = 0;
    BaseChip GetNextChip();  // only while Enabled; switches itself off after the last one
    REFLECT(Enabled, Looped, Items)
};

}
