#include "farm/world/terrain/TerrainGrid.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneManager.h"
#include "farm/world/terrain/Planting.h"
#include <gtest/gtest.h>

namespace Bramblewick::Farm {

void PrintTo(Point p, std::ostream* out) { *out << p.ToString(); }

namespace Terrain {
namespace {

struct Animal : GridAnimal {
    Vec3 position{0};
    float radius = 1.6f, height = 0;
    Vec3 Position() const override { return position; }
    float Radius() const override { return radius; }
    float Height() const override { return height; }
    int PathTag() const override { return 1; }
    const Info::AnimalInfo& Info() const override { return info; }
    Info::AnimalState info;
};

struct Building : GridBuilding {
    Point size{1, 1};
    std::vector<Point> mask;
    Info::BaseBuildingState info;
    Vec3 Position() const override { return Vec3(0); }
    Point Size() const override { return size; }
    const std::vector<Point>& LockedPoints() const override { return mask; }
    const Info::BuildingState& Info() const override { return info; }
    void MoveTo(Point cell) override { info.Position = cell; }
};

// 40 x 32 animal cells of half a unit.
struct Grid : testing::Test {
    World world;
    TerrainGrid grid;
    Grid() {
        grid.SetWorld(world);
        grid.Init(10, 8, 2, 2);
    }
    void Watch() {  // from above and before it, as players do
        Engine::Screen::Of(world).Resize(1080, 1920);
        auto* camera = world.scenes.Create("Camera");
        camera->tag = "MainCamera";
        camera->AddComponent<Engine::Camera>();
        camera->SetLocalPosition({10, 15, -8});
        camera->SetLocalAngles({40, 0, 0});
    }
    // On the middle of its cell, which it keeps.
    void Seat(Animal& animal, Point cell) { animal.position = grid.SetAnimalToGrid(cell, animal); }
    Point MoveTarget(Point to, Animal& animal) {
        return grid.GetNearestFreePointForAnimal(grid.AnimalGridToWorld(to, true), animal);
    }
};

TEST_F(Grid, CellsAndWorldFitTogether) {
    EXPECT_EQ(grid.WorldToAnimalGrid({3.3f, 0, 1.9f}), (Point{6, 3}));
    EXPECT_EQ(grid.AnimalGridToWorld({6, 3}, true), Vec3(3.25f, 0, 1.75f));
    EXPECT_EQ(grid.WorldToAnimalGrid({-0.3f, 0, 0.3f}), (Point{0, 0}));
    EXPECT_EQ(grid.GetAnimalCell({-5, 100}).Position, (Point{0, 31}));
    EXPECT_EQ(grid.AlignedBuildingCellWorldPosition({5.1f, 0, 99}), Vec3(4, 0, 14));
    EXPECT_EQ(grid.GetStartedBuildingPosition({9, 2}, {3, 3}), (Point{7, 2}));
    EXPECT_FALSE(grid.IsInsideAnimalGrid({40, 0}));
}

TEST_F(Grid, BuildingsTakeTheirCellsAndNoOthers) {
    Building barn, shed;
    barn.size = {2, 2};
    barn.mask = {{1, 1}, {2, 1}};
    grid.PlaceBuilding({3, 3}, barn);
    EXPECT_EQ(grid.GetBuilding(grid.AnimalGridToWorld({13, 13}, true)), &barn);
    EXPECT_EQ(grid.GetBuilding(grid.AnimalGridToWorld({12, 12}, true)), nullptr) << "beside its mask";
    EXPECT_FALSE(grid.MoveBuilding({4, 4}, shed));
    EXPECT_FALSE(grid.IsFreePlaceForBuilding({9, 7}, barn)) << "half outside";
    EXPECT_TRUE(grid.MoveBuilding({4, 3}, barn)) << "over its own place";
    EXPECT_TRUE(grid.GetBuildingCell(Point{3, 3}).IsFree());
    grid.PlaceBuilding({5, 4}, shed);
    grid.RemoveBuilding(barn);
    EXPECT_EQ(grid.GetBuildingCell(Point{5, 4}).Building, &shed);
    EXPECT_EQ(grid.GetBuilding(grid.AnimalGridToWorld({17, 13}, true)), nullptr);
}

TEST_F(Grid, FreePlacesAreLookedForRingByRing) {
    const Point c{10, 10};
    EXPECT_EQ(grid.FreePointsInCircle(c, 1), (std::vector<Point>{{9, 9}, {9, 11}, {10, 9}, {10, 11}}));
    EXPECT_EQ(grid.GetCirclePointList(c, 1).size(), 8u);
    Animal cow;
    Seat(cow, c);
    const Vec3 nearest = grid.GetNearestPointForAnimal(cow.position);
    EXPECT_TRUE(grid.IsFreePlaceForAnimal(grid.WorldToAnimalGrid(nearest), {2, 2}));
    EXPECT_LT(glm::distance(nearest, cow.position), 2.5f);
    EXPECT_EQ(grid.GetNearestFreePointInRect(c, {{8, 8}, {5, 5}}), (Point{8, 10}));
    EXPECT_EQ(grid.GetNearestFreePointInRect(c, {{9, 9}, {3, 3}}), (Point{0, 0}));
}

TEST_F(Grid, AnimalsGoWhereTheyFitOrBesideWhatIsInTheWay) {
    Animal pig, cow;
    Seat(pig, {5, 5});
    Seat(cow, {20, 20});
    EXPECT_EQ(MoveTarget({10, 10}, pig), (Point{10, 10}));
    EXPECT_EQ(MoveTarget({20, 20}, pig), (Point{5, 5})) << "taken: it stays";
    EXPECT_EQ(MoveTarget({22, 20}, pig), (Point{23, 20})) << "a column is taken: one aside";

    const Vec3 place = grid.GetNewMoveTarget(grid.AnimalGridToWorld({-3, 12}), pig);
    EXPECT_EQ(pig.GridPos, (Point{0, 12})) << "the nearest cell of the border";
    EXPECT_EQ(place, grid.AnimalGridToWorld({0, 12}, true));
    EXPECT_TRUE(grid.GetAnimalCell({5, 5}).IsFree()) << "its old place";
}

TEST_F(Grid, WhoChoosesAPlaceHidesNobodyAndIsSeen) {
    Watch();
    Animal cow;
    Seat(cow, {20, 16});
    auto* tree = world.scenes.Create("Tree")->AddComponent<PlantingRow>();
    tree->object().SetLocalPosition({8, 0, 6});
    tree->plants = {{nullptr, {0, 0}, {3, 4}, 0, false}};
    tree->reach = 5;
    const IntRect land{{12, 8}, {16, 16}};
    for (int i = 0; i < 200; ++i) {
        if (i == 100) {  // also who comes first, and has room everywhere
            grid.RemoveAnimalFromGrid(cow);
            cow.position = {};
        }
        const Vec3 place = grid.GetRandomFreePositionForAnimal(&land);
        const Vec3 way = place - cow.position, behind = place - tree->object().WorldPosition();
        EXPECT_FALSE(std::abs(way.x) < 1 && std::abs(way.z) < 2.1f) << way.x << ", " << way.z;
        EXPECT_FALSE(std::abs(behind.x) < 1 && behind.z > 0 && behind.z < 2.5f) << behind.x << ", " << behind.z;
    }
}

TEST_F(Grid, ATapFindsTheNearestAnimalFirst) {
    Watch();
    Animal first, second;
    first.position = {10, 0, 10};
    second.position = {11, 0, 10};
    grid.SetAnimalLockPosition(first, first.position);
    grid.SetAnimalLockPosition(second, second.position);
    grid.SetAnimalLockPosition(first, {3, 0, 3});
    EXPECT_EQ(grid.GetAnimalsInProximity({11, 0, 11}, -1), (std::vector<GridAnimal*>{&second, &first}));
    EXPECT_TRUE(grid.GetAnimalsInProximity({11, 0, 9}, -1).empty()) << "before their feet";
    EXPECT_EQ(grid.GetAnimalsInProximity({11, 0, 11}, 0.5f), std::vector<GridAnimal*>{&second});
    EXPECT_TRUE(grid.GetAnimalsInProximity({11, 0, 13.5f}, -1).empty());
    second.height = 2.4f;
    EXPECT_EQ(grid.GetAnimalsInProximity({11, 0, 13.5f}, -1), std::vector<GridAnimal*>{&second}) << "a horse's head";
}

TEST_F(Grid, CareTakesMoreRoomAndGivesItBack) {
    Animal cow;
    Seat(cow, {20, 20});
    grid.AnimalCellUpdateForInteraction(cow, true);
    EXPECT_FALSE(grid.GetAnimalCell({26, 14}).IsFree());
    grid.AnimalCellUpdateForInteraction(cow, false);
    EXPECT_TRUE(grid.GetAnimalCell({22, 20}).IsFree());
    EXPECT_FALSE(grid.GetAnimalCell({21, 21}).IsFree());

    Animal pig;
    Seat(pig, {24, 20});
    grid.AnimalCellUpdateForInteraction(cow, true);
    cow.position.x -= grid.AnimalCellSize().x;  // it comes to rest
    grid.AnimalCellUpdateForInteraction(cow, false);
    EXPECT_TRUE(grid.GetAnimalCell({26, 14}).IsFree()) << "also where it no longer reaches";
    EXPECT_EQ(grid.GetAnimalCell({24, 20}).LockedAnimal, &pig) << "nobody may lie down on its neighbour";

    grid.AnimalCellUpdateForInteraction(cow, true);
    grid.RemoveAnimalFromGrid(cow);
    EXPECT_TRUE(grid.GetAnimalCell({26, 14}).IsFree()) << "nobody finds it there later";
}

TEST_F(Grid, WhoStandsUnderANewBuildingMovesAside) {
    Animal pig;
    Seat(pig, {16, 16});
    pig.position = grid.AnimalGridToWorld({20, 16}, true);  // has come from there, and still keeps its place
    Building barn;
    barn.mask = {{0, 0}};
    grid.PlaceBuilding({4, 4}, barn);
    std::vector<Vec3> moves;
    grid.RemoveAnimalsUnderBuilding(barn, [&](GridAnimal&, Vec3 to) { moves.push_back(to); });
    EXPECT_EQ(moves, std::vector<Vec3>{grid.AnimalGridToWorld({20, 16}, true)});
}

}
}
}
