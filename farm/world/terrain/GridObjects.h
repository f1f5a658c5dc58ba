#pragma once
#include "farm/world/FarmControllers.h"

// What ground, gestures and camera ask of those who stand on the ground.
namespace Bramblewick::Farm::Terrain {

class GridAnimal {
public:
    Point GridPos;  // the animal cell that it keeps; written by the grid alone

    virtual Engine::Vec3 Position() const = 0;
    virtual float Radius() const = 0;
    virtual float Height() const { return 0; }  // of what is seen and tapped
    int RoundRadius() const { return int(Radius()); }
    virtual int PathTag() const = 0;  // a bit mask
    virtual const Info::AnimalInfo& Info() const = 0;

protected:
    ~GridAnimal() = default;
};

class AnimalGrid {  // the ground, as animals see it
public:
    virtual Engine::Vec3 GetNewMoveTarget(Engine::Vec3 target, GridAnimal& animal) = 0;  // free, and kept for it
    virtual Engine::Vec3 GetRandomFreePositionForAnimal(const IntRect* rect) const = 0;  // 0: there is none
    virtual Point WorldToAnimalGrid(Engine::Vec3 world) const = 0;

protected:
    ~AnimalGrid() = default;
};

class GridBuilding {
public:
    virtual Engine::Vec3 Position() const = 0;
    virtual Point Size() const = 0;                              // building cells
    virtual const std::vector<Point>& LockedPoints() const = 0;  // animal cells, from its lowest corner
    virtual const Info::BuildingState& Info() const = 0;
    virtual void MoveTo(Point buildingCell) = 0;

protected:
    ~GridBuilding() = default;
};

}
