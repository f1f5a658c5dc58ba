#pragma once
#include "match3/mechanics/Level.h"

// The layers and objects of cells and chips: broken, grown, filled, born, collected.
namespace Bramblewick::Match3::FieldModifications {

struct BreakBlocker {
    Point position;
    int decrement = 1;  // layers; negative: all of them
    Delays delays{};
    void Modify(Level&);
};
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
    int obstacle;  // its number in Field::Obstacles
    Delays delays{};
    void Modify(Level&);
};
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
// Bonuses go like plain chips.
struct ProcessPositionIgnoreBonus {
    std::vector<Point> points;
    Delays delays{};
    void Modify(Level&);
};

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
