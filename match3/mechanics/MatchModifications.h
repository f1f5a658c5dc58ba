#pragma once
#include "match3/mechanics/Level.h"

// Matches are removed, bonuses are made and set off. What is removed is only hit here: the damage mechanics decide.
namespace Bramblewick::Match3::FieldModifications {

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
// A bonus goes off.
struct Activate {
    Point point;
    Delays delays{};
    void Modify(Level&);
};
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
// The move bomb: the level is lost.
struct TriggeredExplosion {
    Point point;
    Delays delays{};
    void Modify(Level&);
};

}
