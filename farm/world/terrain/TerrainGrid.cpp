#include "farm/world/terrain/TerrainGrid.h"
#include "engine/render/Camera.h"
#include "farm/world/FarmSettings.h"
#include "framework/core/Check.h"

namespace Bramblewick::Farm::Terrain {

namespace {
constexpr int restingRadius = 1, caredForRadius = 6;  // animal cells kept on each side

Point Truncated(Vec2 value) { return {int(value.x), int(value.y)}; }
Vec2 OnGround(Vec3 world) { return {world.x, world.z}; }
bool IsInside(Point p, Point count) { return p.x >= 0 && p.y >= 0 && p.x < count.x && p.y < count.y; }
Point Clamped(Point p, Point count) {
    return {std::clamp(p.x, 0, std::max(count.x - 1, 0)), std::clamp(p.y, 0, std::max(count.y - 1, 0))};
}
Vec3 CellToWorld(Point p, bool isCenter, Vec2 size, Vec2 offset) {
    const Vec2 at = (p.AsVector2() + (isCenter ? 0.5f : 0.0f)) * size + offset;
    return {at.x, 0, at.y};
}
// Column after column.
template <class F> void EachPoint(Point from, Point size, F&& call) {
    for (int x = from.x; x < from.x + size.x; ++x)
        for (int y = from.y; y < from.y + size.y; ++y)
            call(Point{x, y});
}
template <class F> void EachInSquare(Point center, int radius, F&& call) {
    EachPoint(center - Point::One() * radius, Point::One() * (2 * radius + 1), call);
}
}

void TerrainGrid::OnInjected() {
    auto& grid = settings->GetGrid();
    Init(grid.cellCountX, grid.cellCountY, grid.cellSizeX, grid.cellSizeY);
}

void TerrainGrid::Init(int xCount, int yCount, float cellSizeX, float cellSizeY) {
    buildingCellCount = {xCount, yCount};
    buildingCellSize = {cellSizeX, cellSizeY};
    buildingCells.clear();
    animalCells.clear();
    animalLockPositions.clear();
    EachPoint({}, BuildingCellCount(), [this](Point p) { buildingCells.push_back({{p}}); });
    EachPoint({}, AnimalCellCount(), [this](Point p) { animalCells.push_back({{p}}); });
}

// ---- between world and cells ----
Point TerrainGrid::WorldToAnimalGrid(Vec3 world) const {
    return Truncated((OnGround(world) - offset) / AnimalCellSize());
}
Vec3 TerrainGrid::AnimalGridToWorld(Point p, bool isCenter) const {
    return CellToWorld(p, isCenter, AnimalCellSize(), offset);
}
Vec3 TerrainGrid::BuildingGridToWorld(Point p, bool isCenter) const {
    return CellToWorld(p, isCenter, buildingCellSize, offset);
}
bool TerrainGrid::IsInsideAnimalGrid(Point p) const { return IsInside(p, AnimalCellCount()); }
Point TerrainGrid::ClampAnimalGridPoint(Point p) const { return Clamped(p, AnimalCellCount()); }

TerrainGrid::BuildingCell& TerrainGrid::GetBuildingCell(Point p) {
    Check::True(IsInside(p, buildingCellCount), "The farm has no building cell {0}", p.ToString());
    return buildingCells[Index(p, buildingCellCount)];
}
const TerrainGrid::BuildingCell& TerrainGrid::GetBuildingCell(Vec3 world) const {
    return GetBuildingCell(Clamped(Truncated((OnGround(world) - offset) / buildingCellSize), buildingCellCount));
}
Vec3 TerrainGrid::AlignedBuildingCellWorldPosition(Vec3 world) const {
    return BuildingGridToWorld(BuildingCellPosition(world));
}

// ---- buildings ----
GridBuilding* TerrainGrid::GetBuilding(Vec3 world) const {
    return GetAnimalCell(WorldToAnimalGrid(world)).LockedBuilding;
}

bool TerrainGrid::IsFreePlaceForBuilding(Point position, const GridBuilding& building) const {
    bool isFree = true;
    EachPoint(position, building.Size(), [&](Point p) {
        isFree &=
            IsInside(p, buildingCellCount) && (GetBuildingCell(p).IsFree() || GetBuildingCell(p).Building == &building);
    });
    return isFree;
}

void TerrainGrid::PlaceBuilding(Point position, GridBuilding& building) {
    building.MoveTo(position);
    EachPoint(position, building.Size(), [&](Point p) { GetBuildingCell(p).Building = &building; });
    AnimalCellSetLocked(building);
}

void TerrainGrid::RemoveBuilding(GridBuilding& building) {
    EachPoint(building.Info().Position, building.Size(), [&](Point p) {
        if (auto& cell = GetBuildingCell(p); cell.Building == &building)
            cell.Building = nullptr;
    });
    AnimalCellSetUnlocked(building);
}

bool TerrainGrid::MoveBuilding(Point position, GridBuilding& building) {
    if (!IsFreePlaceForBuilding(position, building))
        return false;
    RemoveBuilding(building);
    PlaceBuilding(position, building);
    return true;
}

void TerrainGrid::AnimalCellSetLocked(GridBuilding& building) {
    for (Point p : building.LockedPoints())
        GetAnimalCell(building.Info().Position * ANIMAL_CELLS_IN_BUILDING + p).LockedBuilding = &building;
}

void TerrainGrid::AnimalCellSetUnlocked(GridBuilding& building) {
    for (Point p : building.LockedPoints())
        if (auto& cell = GetAnimalCell(building.Info().Position * ANIMAL_CELLS_IN_BUILDING + p);
            cell.LockedBuilding == &building)
            cell.LockedBuilding = nullptr;
}

Point TerrainGrid::GetStartedBuildingPosition(Point position, Point size) const {
    return GetBuildingCell(
        Point{std::min(position.x, buildingCellCount.x - size.x), std::min(position.y, buildingCellCount.y - size.y)})
        .Position;
}

// ---- animals ----
void TerrainGrid::LockSquare(GridAnimal& animal, Point center, int radius) {
    EachInSquare(center, radius, [&](Point p) { GetAnimalCell(p).LockedAnimal = &animal; });
}

void TerrainGrid::UnlockSquare(GridAnimal& animal, Point center, int radius) {
    EachInSquare(center, radius, [&](Point p) {
        if (auto& cell = GetAnimalCell(p); cell.LockedAnimal == &animal)
            cell.LockedAnimal = nullptr;
    });
}

void TerrainGrid::Unlock(const GridAnimal& animal) {
    for (auto& cell : animalCells)
        if (cell.LockedAnimal == &animal)
            cell.LockedAnimal = nullptr;
}

void TerrainGrid::AnimalCellSetLocked(GridAnimal& animal) { LockSquare(animal, animal.GridPos, animal.RoundRadius()); }
void TerrainGrid::AnimalCellSetUnlocked(GridAnimal& animal) {
    UnlockSquare(animal, animal.GridPos, animal.RoundRadius());
}

void TerrainGrid::AnimalCellUpdateForInteraction(GridAnimal& animal, bool isLocked) {
    if (isLocked) {
        UnlockSquare(animal, animal.GridPos, restingRadius);
        LockSquare(animal, WorldToAnimalGrid(animal.Position()), caredForRadius);
        return;
    }
    // It may have come to rest a step farther on, and its neighbours get back what it took of their places.
    Unlock(animal);
    for (auto& kept : animalLockPositions)
        if (kept.animal != &animal)
            AnimalCellSetLocked(*kept.animal);
    LockSquare(animal, animal.GridPos, restingRadius);
}

Vec3 TerrainGrid::SetAnimalToGrid(Point p, GridAnimal& animal) {
    const Point cell = ClampAnimalGridPoint(p);
    const Vec3 world = AnimalGridToWorld(cell, true);
    SetAnimalLockPosition(animal, world);
    AnimalCellSetUnlocked(animal);
    animal.GridPos = cell;
    AnimalCellSetLocked(animal);
    return world;
}

void TerrainGrid::SetAnimalLockPosition(GridAnimal& animal, Vec3 world) {
    if (auto known = std::ranges::find(animalLockPositions, &animal, &LockPosition::animal);
        known != animalLockPositions.end())
        known->position = world;
    else
        animalLockPositions.push_back({&animal, world});
}

void TerrainGrid::ClearAnimalLockPositions() { animalLockPositions.clear(); }

void TerrainGrid::RemoveAnimalFromGrid(GridAnimal& animal) {
    std::erase_if(animalLockPositions, [&](auto& kept) { return kept.animal == &animal; });
    Unlock(animal);  // also the wide place of its close-up: nobody may find it there later
}

Vec3 TerrainGrid::GetNewMoveTarget(Vec3 target, GridAnimal& animal) {
    return SetAnimalToGrid(GetNearestFreePointForAnimal(target, animal), animal);
}

void TerrainGrid::RemoveAnimalsUnderBuilding(
    const GridBuilding& building, const std::function<void(GridAnimal&, Vec3)>& onAnimalMoved) {
    for (Point p : building.LockedPoints()) {
        auto& cell = GetAnimalCell(building.Info().Position * ANIMAL_CELLS_IN_BUILDING + p);
        if (auto* animal = cell.LockedAnimal; animal && cell.LockedBuilding)
            onAnimalMoved(*animal, GetNewMoveTarget(animal->Position(), *animal));
    }
}

// Which way on the ground leads up on the screen, and how much shorter it looks.
static std::pair<Vec2, float> ViewOf(World& world) {
    auto* camera = Engine::Camera::Main(world);
    const Vec3 view = camera ? camera->object().WorldRotation() * Vec3(0, 0, 1) : Vec3(0, -1, 0);
    const Vec2 behind = OnGround(view);
    return {glm::length(behind) > 1e-4f ? glm::normalize(behind) : Vec2(0), std::max(-view.y, 0.2f)};
}

float TerrainGrid::RoomOnScreen(Vec3 place, const GridAnimal* who) const {
    const auto [behind, steepness] = ViewOf(world());
    float room = std::numeric_limits<float>::max();
    for (auto& kept : animalLockPositions) {
        const Vec2 way = OnGround(kept.position) - OnGround(place);
        if (kept.animal != who)
            room = std::min(room, glm::length(way - behind * (glm::dot(way, behind) * (1 - steepness))));
    }
    for (float far : {1.25f, 2.5f})
        for (float way : {far, -far})
            if (!CanStandOn(WorldToAnimalGrid(place + Vec3(behind.x, 0, behind.y) * way)))  // for something does
                room = std::min(room, far * steepness);
    return room;
}

std::vector<GridAnimal*> TerrainGrid::GetAnimalsInProximity(Vec3 world, float radius) const {
    // Animals stand upright: on the screen their bodies lie behind their feet, the farther the taller they are.
    const auto [behind, steepness] = ViewOf(this->world());
    auto distance = [&](const GridAnimal* animal) {
        const Vec2 way = OnGround(world) - OnGround(animal->Position());
        const float head = animal->Height() / steepness - 0.9f * animal->Radius();
        return glm::length(way - behind * std::clamp(glm::dot(way, behind), 1.0f, std::max(head, 1.0f)));
    };
    std::vector<GridAnimal*> near;
    for (auto& kept : animalLockPositions)
        if (distance(kept.animal) < (radius > 0 ? radius : kept.animal->Radius()))
            near.push_back(kept.animal);
    std::ranges::stable_sort(near, {}, distance);  // of two that stand close together the one that was meant
    return near;
}

}
