#pragma once
#include "farm/world/terrain/GridObjects.h"
#include "framework/core/Reference.h"
#include <functional>

namespace Bramblewick::Farm {
class FarmSettingsAdapter;

namespace Terrain {

// Who stands where on the current farm. Buildings stand on large cells, animals keep small ones, four to a large one
// along each side; x of a cell runs along the world's x, y along its z. The farm's view fills it anew in each scene.
class TerrainGrid : public Engine::Object, public AnimalGrid {
public:
    static constexpr int ANIMAL_CELLS_IN_BUILDING = 4;
    struct Cell {
        Point Position;
    };
    struct BuildingCell : Cell {
        GridBuilding* Building = nullptr;
        bool IsFree() const { return !Building; }
    };
    struct AnimalCell : Cell {
        GridAnimal* LockedAnimal = nullptr;
        GridBuilding* LockedBuilding = nullptr;
        bool IsFree() const { return !LockedAnimal && !LockedBuilding; }
    };

    // Done for the farm by itself; afterwards nobody stands anywhere.
    void Init(int xCount, int yCount, float cellSizeX, float cellSizeY);
    void SetOffset(Engine::Vec2 origin) { offset = origin; }  // the grid's lowest corner in the world

    Point BuildingCellCount() const { return buildingCellCount; }
    Point AnimalCellCount() const { return buildingCellCount * ANIMAL_CELLS_IN_BUILDING; }
    Engine::Vec2 BuildingCellSize() const { return buildingCellSize; }
    Engine::Vec2 AnimalCellSize() const { return buildingCellSize / float(ANIMAL_CELLS_IN_BUILDING); }

    // ---- between world and cells; the lowest corner of a cell, or its centre ----
    Point WorldToAnimalGrid(Engine::Vec3 world) const override;  // may lie outside
    Engine::Vec3 AnimalGridToWorld(Point p, bool isCenter = false) const;
    Engine::Vec3 BuildingGridToWorld(Point p, bool isCenter = false) const;
    bool IsInsideAnimalGrid(Point p) const;
    Point ClampAnimalGridPoint(Point p) const;
    AnimalCell& GetAnimalCell(Point p) { return animalCells[Index(ClampAnimalGridPoint(p), AnimalCellCount())]; }
    const AnimalCell& GetAnimalCell(Point p) const { return const_cast<TerrainGrid*>(this)->GetAnimalCell(p); }
    BuildingCell& GetBuildingCell(Point p);  // throws outside the grid
    const BuildingCell& GetBuildingCell(Point p) const { return const_cast<TerrainGrid*>(this)->GetBuildingCell(p); }
    const BuildingCell& GetBuildingCell(Engine::Vec3 world) const;  // the nearest
    Point BuildingCellPosition(Engine::Vec3 world) const { return GetBuildingCell(world).Position; }
    Engine::Vec3 AlignedBuildingCellWorldPosition(Engine::Vec3 world) const;

    // ---- buildings ----
    GridBuilding* GetBuilding(Engine::Vec3 world) const;  // whose mask covers the point
    bool IsFreePlaceForBuilding(Point position, const GridBuilding& building) const;
    void PlaceBuilding(Point position, GridBuilding& building);  // ask first whether the place is free
    void RemoveBuilding(GridBuilding& building);
    bool MoveBuilding(Point position, GridBuilding& building);  // false: the place is taken
    void AnimalCellSetLocked(GridBuilding& building);
    void AnimalCellSetUnlocked(GridBuilding& building);
    Point GetStartedBuildingPosition(Point position, Point size) const;  // moved so that it lies inside

    // ---- animals, and the points that they keep ----
    Engine::Vec3 SetAnimalToGrid(Point p, GridAnimal& animal);  // answers the centre of its cell
    void SetAnimalLockPosition(GridAnimal& animal, Engine::Vec3 world);
    void ClearAnimalLockPositions();
    void RemoveAnimalFromGrid(GridAnimal& animal);
    void AnimalCellSetLocked(GridAnimal& animal);
    void AnimalCellSetUnlocked(GridAnimal& animal);
    void AnimalCellUpdateForInteraction(GridAnimal& animal, bool isLocked);  // more room while it is cared for
    Engine::Vec3 GetNewMoveTarget(Engine::Vec3 target, GridAnimal& animal) override;
    // Those who stand under a new building keep a place beside it, and have to go there.
    void RemoveAnimalsUnderBuilding(
        const GridBuilding& building, const std::function<void(GridAnimal&, Engine::Vec3 to)>& onAnimalMoved);
    // The nearest first. A radius of 0 or less: as far as a tap reaches each of them.
    std::vector<GridAnimal*> GetAnimalsInProximity(Engine::Vec3 world, float radius) const;
    struct LockPosition {
        GridAnimal* animal;
        Engine::Vec3 position;
    };
    const std::vector<LockPosition>& AnimalLockPositions() const { return animalLockPositions; }

    // ---- free places ----
    bool CanStandOn(Point p) const;
    bool IsFreePlaceForAnimal(Point p, Point size) const;
    std::vector<Point> FreePointsInCircle(Point center, int radius) const;  // on a square ring
    std::vector<Point> RadialFreePoints(Point center) const;                // ring after ring
    std::vector<Point> GetCirclePointList(Point center, int radius) const;  // the whole ring, free or not
    Engine::Vec3 GetNearestPointForAnimal(Engine::Vec3 world) const;        // the point itself when nothing is free
    // Where it hides nobody and nobody hides it, if one is soon found.
    Engine::Vec3 GetRandomFreePositionForAnimal(const IntRect* rect = nullptr) const override;
    // How far it is from the places of all others and from what stands before and behind it, as the camera sees them.
    float RoomOnScreen(Engine::Vec3 place, const GridAnimal* who = nullptr) const;
    // The target, or beside what is in its way; where the animal stands when it can't go there.
    Point GetNearestFreePointForAnimal(Engine::Vec3 target, const GridAnimal& animal) const;
    Point GetNearestFreePointInRect(Point center, const IntRect& rect) const;  // (0, 0): none
    static float CalculateDifference(Point a, Point b);

    void OnInjected() override;

private:
    static std::size_t Index(Point p, Point count) {
        return std::size_t(p.x) * std::size_t(count.y) + std::size_t(p.y);
    }
    void LockSquare(GridAnimal& animal, Point center, int radius);
    void UnlockSquare(GridAnimal& animal, Point center, int radius);
    void Unlock(const GridAnimal& animal);  // all that it keeps, wherever

    Dependency<FarmSettingsAdapter> settings{this};
    Point buildingCellCount;
    Engine::Vec2 buildingCellSize{1, 1}, offset{0, 0};
    std::vector<BuildingCell> buildingCells;
    std::vector<AnimalCell> animalCells;
    std::vector<LockPosition> animalLockPositions;
};

}
}
