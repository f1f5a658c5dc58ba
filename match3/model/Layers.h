#pragma once
#include "match3/model/Point.h"

// The small records that chips and cells carry and that levels store: state and simple rules only.
namespace Bramblewick::Match3 {

enum class BarrierType : std::int8_t { None, Ice };
ENUM(BarrierType, None, Ice)
enum class BarrierState : std::int8_t { Stop, Break };
enum class CrashTileType : std::int8_t { None, Tile, Honey };
ENUM(CrashTileType, None, Tile, Honey)
enum class ContainerType : std::int8_t { None, Barrel, Well };
ENUM(ContainerType, None, Barrel, Well)

// The layer over a chip.
class Barrier {
public:
    Barrier() = default;
    Barrier(BarrierType type, int value) : type(type), value(value) {}
    BarrierType Type() const { return type; }
    int Value() const { return value; }
    BarrierState State() const { return state; }
    void SetState(BarrierState s) { state = s; }
    bool IsIdle() const { return state == BarrierState::Stop; }
    void Break(int delta) { OnBarrierChange(-std::abs(delta)); }
    void OnBarrierChange(int delta) {
        if ((value += delta) < 1) {
            type = BarrierType::None;
            value = 0;
        }
    }
    Barrier Clone() const { return {type, value}; }
    bool operator==(const Barrier& o) const { return type == o.type && value == o.value; }
    REFLECT(type, value)
private:
    BarrierType type = BarrierType::None;
    BarrierState state = BarrierState::Stop;  // Break while a hit is being shown
    int value = 0;                            // hits left
};

// A breakable layer under a cell.
class CrashTile {
public:
    CrashTile() = default;
    CrashTile(CrashTileType type, int value) : type(value < 1 ? CrashTileType::None : type), value(value) {}
    CrashTileType Type() const { return type; }
    void SetType(CrashTileType t) { type = t; }
    int Value() const { return value; }
    void SetValue(int v) {
        if ((value = v) < 1)
            type = CrashTileType::None;
    }
    bool HasToBreak() const { return type != CrashTileType::None; }
    bool operator==(const CrashTile&) const = default;
    REFLECT(type, value)
private:
    CrashTileType type = CrashTileType::None;
    int value = 0;  // hits left
};

// A barrel or well: charged stage by stage by damage, emptied when it releases its chips.
class Container {
public:
    Container() = default;  // none: stage 0
    Container(int minStage, int maxStage) : Container(minStage, minStage, maxStage, ContainerType::Barrel) {}
    Container(int stage, int minStage, int maxStage, ContainerType type)
        : stage(stage), minStage(minStage), maxStage(maxStage), type(type) {}
    int Stage() const { return stage; }
    void SetStage(int s) { stage = std::max(minStage, std::min(s, maxStage)); }
    ContainerType Type() const { return type; }
    bool IsEmpty() const { return stage == 0; }
    bool IsCharged() const { return maxStage >= 1 && stage == maxStage; }
    void Charge() { SetStage(stage + 1); }
    void Push() { SetStage(minStage); }
    bool operator==(const Container& o) const {
        return stage == o.stage && minStage == o.minStage && maxStage == o.maxStage;
    }
    REFLECT(stage, minStage, maxStage, type)
private:
    int stage = 0, minStage = 0, maxStage = 0;
    ContainerType type = ContainerType::Barrel;  // ask the stage, not the type, whether there is one
};

// A wall on the edge between two neighbouring cells.
class Obstacle {
public:
    Obstacle() = default;
    Obstacle(Point begin, Point end, int value, bool inverse = false);
    Point Begin() const { return begin; }
    Point End() const { return end; }
    int Value() const { return value; }  // hits left
    Bramblewick::Direction Direction() const { return direction; }
    bool IsInversed() const { return inverse; }
    bool IsSolid() const { return value > 0; }
    bool HasPoint(Point p) const { return p == begin || p == end; }
    bool IsBetweenPoints(Point a, Point b) const { return (begin == a && end == b) || (begin == b && end == a); }
    void Hit(int hit) { value -= hit; }

private:
    Point begin, end;
    int value = 0;
    Bramblewick::Direction direction = Bramblewick::Direction::Down;
    bool inverse = false;
};

// One end of a way onto, off or across the field.
struct Portal {
    Point position;
    Direction direction = Direction::Down;
    bool visible = false;
    bool Undirected() const { return direction == Direction::None; }
    REFLECT(position, direction, visible)
};

}
