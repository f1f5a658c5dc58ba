#pragma once
#include "match3/mechanics/Level.h"

// Chips are moved: by the player, by gravity, by roads and wind.
namespace Bramblewick::Match3::FieldModifications {

// An exchange that costs no move.
struct SwapBase {
    Point from, to;
    bool isTargetEmpty = false;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};
// The player's exchange: it costs a move.
struct Swap {
    Point from, to;
    bool isTargetEmpty = false;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};
// An exchange that gives nothing: there and back.
struct WrongSwap {
    Point from, to;
    bool isTargetEmpty = false;
    Delays delays{};
    void Modify(Level&);
};
// A chip falls by one cell.
struct Fall {
    Point from, to;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};
struct FallFinished {
    Point point;
    Delays delays{};
    void Modify(Level&);
};
struct DropIntoSpot {
    Point from, spotPosition;
    bool isWaterSpot = false;
    Delays delays{};
    void Modify(Level&);
};
struct Spawn {
    Point spawnPosition, targetPosition;
    BaseChip chip;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};
struct AddChip {
    Point position;
    BaseChip chip;
    Barrier barrier;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};
struct TeleportChip {
    Point from, to;
    Delays delays{};
    void Modify(Level&);
};
// A lily with its chip.
struct MoveOnRoadLily {
    Point from, to;
    bool fullMod = true;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};
struct WindMove {
    Point from, to;
    bool needModification = true, needAnimate = true;
    Delays delays{};
    void Modify(Level&);
};
struct WindBlow {
    Point begin, end;
    Delays delays{};
    void Modify(Level&);
};
struct Shuffle {
    Point from, to;
    Delays delays{};
    void Modify(Level&);
};

}
