#pragma once
#include "match3/mechanics/Level.h"

// The commands: every change of the board is one of these. Those of explosions stand in Explosions.h, those that end a
// won level in FinalCascade.h.
namespace Bramblewick::Match3::FieldModifications {

// ---- Chips are moved ----
struct SwapBase {
    Point from, to;
    bool isTargetEmpty = false;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};  // costs nothing
struct Swap {
    Point from, to;
    bool isTargetEmpty = false;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};  // the player's: one move
struct WrongSwap {
    Point from, to;
    bool isTargetEmpty = false;
    Delays delays{};
    void Modify(Level&);
};  // there and back
struct Fall {
    Point from, to;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};  // one cell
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
struct MoveOnRoadLily {
    Point from, to;
    bool fullMod = true;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};  // a lily with its chip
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

// ---- Matches and bonuses ----
struct DeleteMatchLine {
    std::vector<Point> line;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};
struct CreateBonus {
    Point newBonusPosition;
    BaseChip child;
    Delays delays{};
    void Modify(Level&);
};
struct DeleteMatchLineCreatesBonus {
    std::vector<Point> line;
    Point newBonusPosition;
    BaseChip newBonus;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};
struct Dismiss {
    Point position;
    BaseChip chip;
    bool colorBombSound = false;
    Delays delays{};
    void Modify(Level&);
};
struct Activate {
    Point point;
    Delays delays{};
    void Modify(Level&);
};  // a bonus goes off
struct ActivateBonusSwap {
    Point from, to;
    bool isTargetEmpty = false;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};
struct CreateCombination {
    Point from, to;
    Delays delays{};
    void Modify(Level&);
    std::string GetNotifyMessage(const Level&) const;
};
struct ChangeChip {
    Point position;
    BaseChip chip;
    Delays delays{};
    void Modify(Level&);
};
struct TriggeredExplosion {
    Point point;
    Delays delays{};
    void Modify(Level&);
};  // the move bomb: the level is lost

// ---- Layers and objects ----
struct BreakBlocker {
    Point position;
    int decrement = 1;
    Delays delays{};
    void Modify(Level&);
};  // negative: all of it
struct BreakBarrier {
    Point point;
    int value = 1;
    Delays delays{};
    void Modify(Level&);
};
struct BreakMovingBox {
    Point position;
    Delays delays{};
    void Modify(Level&);
};
struct DecrementCrashTile {
    Point position;
    int decrement = 1;
    Delays delays{};
    void Modify(Level&);
};
struct HitObstacle {
    int obstacle;
    Delays delays{};
    void Modify(Level&);
};  // its number
struct RestoreBlocker {
    Point point;
    int delta = 1;
    Delays delays{};
    void Modify(Level&);
};
struct BlockerSpawn {
    Point spawnPoint;
    Blocker blocker;
    bool hasChip = false, showSpawnAnim = true;
    Delays delays{};
    void Modify(Level&);
};
struct ContainerCharge {
    Point position;
    Delays delays{};
    void Modify(Level&);
};
struct ContainerPush {
    Point position;
    Delays delays{};
    void Modify(Level&);
};
struct ContainerSpawn {
    BaseChip chip;
    Point from, to;
    Delays delays{};
    void Modify(Level&);
};
struct FillColorBottle {
    Point chipPoint, bottlePoint;
    int fillValue = 1;
    Delays delays{};
    void Modify(Level&);
};
struct GiveBirthToChip {
    Point position;
    BaseChip child;
    Delays delays{};
    void Modify(Level&);
};
struct SurpriseBoxItemSpawn {
    Point from, to;
    BaseChip chip;
    Delays delays{};
    void Modify(Level&);
};
struct StartTimer {
    Point position;
    float valueSeconds = 0;
    Delays delays{};
    void Modify(Level&);
};
struct DecrementTimer {
    Point position;
    Delays delays{};
    void Modify(Level&);
};
struct DecrementMoveTimer {
    Point point;
    int delta = 1;
    Delays delays{};
    void Modify(Level&);
};
struct NegativeReaction {
    Point point;
    Delays delays{};
    void Modify(Level&);
};
struct ProcessPositions {
    ProcessInfo damageInfo;
    std::vector<Point> points;
    Delays delays{};
    void Modify(Level&);
};
struct ProcessPositionIgnoreBonus {
    std::vector<Point> points;
    Delays delays{};
    void Modify(Level&);
};  // bonuses go like plain chips

// ---- Things are collected ----
struct CollectHiddenObject {
    HiddenObjectSettings settings;
    Delays delays{};
    void Modify(Level&);
};
struct CollectExtraResource {
    Point position;
    bool dismissAnim = true;
    Delays delays{};
    void Modify(Level&);
};
struct CollectMoves {
    Point position;
    Delays delays{};
    void Modify(Level&);
};

}
