#include "engine/nav/PathFinding.h"
#include "farm/world/terrain/Planting.h"
#include "farm/world/terrain/TerrainGrid.h"

namespace Bramblewick::Farm::Terrain {

bool TerrainGrid::IsFreePlaceForAnimal(Point p, Point size) const {
    for (int x = p.x; x < p.x + size.x; ++x)
        for (int y = p.y; y < p.y + size.y; ++y)
            if (!GetAnimalCell({x, y}).IsFree())
                return false;
    return true;
}

// Fences, carts and beds take no cells, and a body is broader than its feet. Before the first map everything counts as
// free.
bool TerrainGrid::CanStandOn(Point p) const {
    constexpr float body = 0.6f;  // units to each side
    const auto& paths = Engine::PathFinding::Of(*this);
    const Vec3 place = AnimalGridToWorld(p, true);
    return std::ranges::all_of(
        std::initializer_list<Vec3>{{0, 0, 0}, {body, 0, 0}, {-body, 0, 0}, {0, 0, body}, {0, 0, -body}},
        [&](Vec3 side) {
            const Vec3 at = place + side;
            const auto nearest = paths.Nearest(at);
            return !nearest || glm::distance(Vec2(at.x, at.z), Vec2(nearest->x, nearest->z)) < 0.05f;
        });
}

std::vector<Point> TerrainGrid::FreePointsInCircle(Point c, int r) const {
    std::vector<Point> points;
    auto test = [&](Point p) {
        if (IsFreePlaceForAnimal(p, {2, 2}) && CanStandOn(p))  // its own cell and those that it reaches into
            points.push_back(p);
    };
    if (r < 1) {
        test(c);
        return points;
    }
    for (int x = c.x - r; x < c.x + r; ++x) {
        test({x, c.y - r});
        test({x, c.y + r});
    }
    for (int y = c.y - r + 1; y < c.y + r - 1; ++y) {
        test({c.x - r, y});
        test({c.x + r, y});
    }
    return points;
}

std::vector<Point> TerrainGrid::RadialFreePoints(Point center) const {
    std::vector<Point> points;
    for (int r = 0; r < std::max(buildingCellCount.x, buildingCellCount.y); ++r) {
        auto ring = FreePointsInCircle(center, r);
        points.insert(points.end(), ring.begin(), ring.end());
    }
    return points;
}

std::vector<Point> TerrainGrid::GetCirclePointList(Point c, int r) const {
    if (r < 0)
        return {};
    if (r == 0)
        return {c};
    std::vector<Point> points;
    for (int x = c.x - r; x <= c.x + r; ++x)
        points.insert(points.end(), {{x, c.y - r}, {x, c.y + r}});
    for (int y = c.y - r + 1; y <= c.y + r - 1; ++y)
        points.insert(points.end(), {{c.x - r, y}, {c.x + r, y}});
    return points;
}

Vec3 TerrainGrid::GetNearestPointForAnimal(Vec3 world) const {
    const Point center = WorldToAnimalGrid(world);
    for (int r = 0; r < AnimalCellCount().y; ++r)
        if (auto ring = FreePointsInCircle(center, r); !ring.empty())
            return AnimalGridToWorld(ring.front());
    return world;
}

Vec3 TerrainGrid::GetRandomFreePositionForAnimal(const IntRect* rect) const {
    constexpr int mostTries = 12;
    constexpr float enough = 1.4f;  // units: with more, a land is full before all have a place
    const IntRect from = rect ? *rect : IntRect{{}, AnimalCellCount()};
    Vec3 best{0};
    float most = -1;
    for (int i = 0; i < mostTries && most < enough; ++i) {
        const int x = world().random.Range(from.xMin(), from.xMax());
        const int y = world().random.Range(from.yMin(), from.yMax());
        const Vec3 place = GetNearestPointForAnimal(AnimalGridToWorld({x, y}));
        const Point cell = WorldToAnimalGrid(place);
        const Vec3 middle = AnimalGridToWorld(cell, true);
        // Beside a crowded or built-up spot it may lie off the land.
        float room = from.Contains(cell) ? RoomOnScreen(middle) : 0;
        if (room > most && !PlantingRow::Before(world(), middle).empty())
            room = std::min(room, enough) * 0.1f;  // only when the land has no other
        if (room > most) {
            best = place;
            most = room;
        }
    }
    return best;
}

float TerrainGrid::CalculateDifference(Point a, Point b) { return glm::length((a - b).AsVector2()); }

Point TerrainGrid::GetNearestFreePointInRect(Point center, const IntRect& rect) const {
    Point nearest;
    float distance = std::numeric_limits<float>::max();
    for (int x = rect.xMin(); x < rect.xMax(); ++x)
        for (int y = rect.yMin(); y < rect.yMax(); ++y) {
            const Point p = ClampAnimalGridPoint({x, y});
            if (const float d = CalculateDifference(p, center); GetAnimalCell(p).IsFree() && d < distance) {
                nearest = p;
                distance = d;
            }
        }
    return nearest;
}

Point TerrainGrid::GetNearestFreePointForAnimal(Vec3 targetPoint, const GridAnimal& animal) const {
    const Point target = WorldToAnimalGrid(targetPoint), current = WorldToAnimalGrid(animal.Position());
    const int radius = animal.RoundRadius();

    std::vector<Point> taken, free;  // around the target
    for (int x = target.x - radius; x <= target.x + radius; ++x)
        for (int y = target.y - radius; y <= target.y + radius; ++y) {
            const Point p = ClampAnimalGridPoint({x, y});
            const bool isFree = GetAnimalCell(p).IsFree();
            if (p == target && !isFree)
                return current;
            if (auto& side = isFree ? free : taken; std::ranges::find(side, p) == side.end())
                side.push_back(p);
        }
    if (taken.empty())
        return target;
    if (free.empty())
        return current;

    // Away from what is in the way, as far as the farthest of it asks.
    Point push;
    for (Point p : taken) {
        const Point nearest =
            *std::ranges::min_element(free, {}, [p](Point candidate) { return (candidate - p).SqrMagnitude(); });
        if ((nearest - p).SqrMagnitude() > push.SqrMagnitude())
            push = nearest - p;
    }
    const Point place = target + push;
    for (int x = place.x - radius; x <= place.x + radius; ++x)
        for (int y = place.y - radius; y <= place.y + radius; ++y)
            if (auto& cell = GetAnimalCell({x, y}); !cell.IsFree() && cell.LockedAnimal != &animal)
                return current;
    return place;
}

}
