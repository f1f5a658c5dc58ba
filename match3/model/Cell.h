#pragma once
#include "match3/model/Blockers.h"
#include "match3/model/Chip.h"

namespace Bramblewick::Match3 {

enum class SurpriseBoxActionType : std::int8_t { None, ExtraGoal, BonusChip, DropItem };
ENUM(SurpriseBoxActionType, None, ExtraGoal, BonusChip, DropItem)

struct SurpriseBoxAction {
    SurpriseBoxActionType type = SurpriseBoxActionType::None;
    ChipType chipType = ChipType::Random;
    ChipBonusType chipBonusType = ChipBonusType::None;
    bool operator==(const SurpriseBoxAction&) const = default;
    REFLECT(type, chipType, chipBonusType)
};

// What sits in a cell and has to be broken.
class Blocker {
public:
    Blocker() = default;
    Blocker(BlockerType type, int value, bool hasChip)
        : type(value < 1 ? BlockerType::None : type), hasChip(hasChip), value(value) {}
    BlockerType Type() const { return type; }
    void SetType(BlockerType t) { type = t; }
    bool IsTypeOf(BlockerType t) const { return type == t; }
    int Value() const { return value; }
    void SetValue(int v) {
        if ((value = v) < 1) {
            type = BlockerType::None;
            hasChip = false;
        }
    }
    bool HasChip() const { return hasChip; }
    void SetHasChip(bool has) { hasChip = has; }
    bool operator==(const Blocker& o) const { return AlmostEquals(o) && hasChip == o.hasChip; }
    bool AlmostEquals(const Blocker& o) const { return type == o.type && value == o.value; }

    ChipType ColorBox = ChipType::None;  // the colour that opens a colour box
    std::optional<SurpriseBoxAction> SurpriseBox;
    REFLECT(type, value, hasChip)
private:
    BlockerType type = BlockerType::None;
    bool hasChip = false;  // holds a chip in the cell, as a chain does
    int value = 0;         // hits or layers left
};

// A position of the field. Locks are counters: whoever locks must unlock, once.
class Cell {
public:
    Match3::CrashTile CrashTile;
    Match3::Blocker Blocker;
    Match3::Container Container;
    Bramblewick::Direction Direction = Bramblewick::Direction::Down;  // the way a chip in it falls
    bool IsHole = false;                                              // no part of the playing field

    static Cell Hole() {
        Cell c;
        c.IsHole = true;
        return c;
    }
    bool operator==(const Cell& o) const {
        return IsHole || o.IsHole ? IsHole == o.IsHole : Blocker == o.Blocker && CrashTile == o.CrashTile;
    }

    // A layer's change is being shown: nothing falls, matches or explodes here meanwhile.
    void StartAnimation() { ++animationsCount; }
    void EndAnimation() {
        if (animationsCount)
            --animationsCount;
    }

    void LockSwap() { ++swapLocks; }
    void UnlockSwap();  // throws when it wasn't locked
    bool SwapLocked() const { return swapLocks; }
    void LockGravity() { ++gravityLocks; }
    void UnlockGravity();  // throws when it wasn't locked
    bool GravityLocked() const { return gravityLocks; }
    void SetTimedGravityLock(int ticks);  // less than a tick is no lock; a second one only lasts longer
    bool LockedForWhile() const { return lockTimer > 0; }
    void DecreaseLockTimer(int delta);

    bool HasContainer() const { return Container.Stage() != 0; }

    bool IsFieldish() const { return !IsHole; }
    bool IsStopped() const { return animationsCount < 1; }
    bool HasBlocker() const { return Blocker.Type() != BlockerType::None; }
    bool HasTile() const { return !IsHole && CrashTile.HasToBreak(); }
    bool IsBlocked() const { return !IsHole && (animationsCount || gravityLocks); }
    bool IsQuiet() const { return !(animationsCount | gravityLocks); }
    bool IsMatchAllowed() const {
        return !IsHole && !animationsCount && IsMatchable(Blocker.Type()) && !HasContainer();
    }
    bool IsFallAllowed() const {
        return !(IsHole | animationsCount | int(Blocker.Type()) | Container.Stage() | gravityLocks);
    }
    bool IsSwapAllowed() const { return IsFallAllowed() && !swapLocks; }
    bool IsRemovableByExplosion() const { return !IsHole && !animationsCount && !HasContainer(); }

private:
    int animationsCount = 0, swapLocks = 0, gravityLocks = 0, lockTimer = 0;
};

// Where new chips come in: it stands outside the first cell that it feeds.
struct Spawn : Portal {
    Spawn() = default;
    Spawn(Point position, Bramblewick::Direction direction, bool visible) : Portal{position, direction, visible} {}
};

// Where chips leave the field.
struct DropSpot : Portal {
    std::vector<ChipType> AllowedChips;  // empty: every chip
    bool CanPut(ChipType chip) const {
        return AllowedChips.empty() || std::find(AllowedChips.begin(), AllowedChips.end(), chip) != AllowedChips.end();
    }
    Point PointBefore() const { return position.LastPoint(direction); }
    REFLECT_WITH(Portal, AllowedChips)
};

}
