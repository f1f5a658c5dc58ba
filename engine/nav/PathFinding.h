#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace Engine {

// Where one may walk: a rectangle around the object, or an outline. One for each scene.
class NavGround : public Component {
public:
    Vec2 size{100, 100};        // along x and z
    std::vector<Vec2> outline;  // any simple shape, relative to the object; none: the rectangle
    float cellSize = 0.3f;      // what is finer is overlooked
    float clearance = 0.5f;     // kept from all borders: the radius of the smallest who walk
    COMPONENT(NavGround, Component)
    REFLECT(size, outline, cellSize, clearance)
protected:
    void OnEnable() override;
    void OnDisable() override;
};

// A shape on the ground that nobody may enter, or that carries a tag. Switched on, moved and switched off at any time:
// the map follows within a few frames.
class NavArea : public Component {
public:
    Vec2 size{1, 1};
    std::vector<Vec2> outline;  // as above; it turns with the object
    bool blocks = true;
    int tag = 0;     // 0..15: who may not walk on this tag goes around
    void Changed();  // after its members were set while it is on
    COMPONENT(NavArea, Component)
    REFLECT(size, outline, blocks, tag)
protected:
    void OnEnable() override { Changed(); }
    void OnDisable() override { Changed(); }
};

struct WalkPath {
    std::vector<Vec3> points;  // with start and end; empty: there is no way at all
    bool complete = false;     // false: it ends where it comes nearest
    Vec3 End() const { return points.empty() ? Vec3(0) : points.back(); }
};

class PathFollower;

// The map of the current scene.
class PathFinding : public Service {
public:
    static PathFinding& Of(const Object& anyone);
    PathFinding();
    ~PathFinding();

    bool IsActive() const;  // the scene has a ground
    bool IsScanning() const;
    bool IsAnyUpdateQueued() const;  // something has changed that the map doesn't know yet
    void Scan();                     // the whole map, now
    Routine ScanAsync();             // beside the game; goes on when the new map is in use

    bool IsWalkable(Vec3 point) const;
    std::optional<Vec3> Nearest(Vec3 point) const;  // on the map
    WalkPath FindPath(Vec3 from, Vec3 to, std::uint32_t tags = ~0u) const;

private:
    friend class NavGround;
    friend class NavArea;
    friend class PathFollower;
    void Step();
    struct Map;
    std::unique_ptr<Map> map;
};

// Asks for ways over certain tags only.
class PathSeeker : public Component {
public:
    std::uint32_t tags = ~0u;  // bit n: tag n may be walked on
    // Answered in the next frame; a new request drops the old one.
    void StartPath(Vec3 from, Vec3 to, std::function<void(const WalkPath&)> found);
    COMPONENT(PathSeeker, Component)
    REFLECT(tags)
private:
    RoutineHandle request;
};

// How much room its object takes among those who walk.
class AvoidanceAgent : public Component {
public:
    float radius = 0.5f;
    bool locked = false;  // stands; the others go around it
    COMPONENT(AvoidanceAgent, Component)
    REFLECT(radius, locked)
};

// Walks its object along the last path that was found, around others, and turns it into its direction. Uses the seeker
// and the avoidance agent of its object.
class PathFollower : public Component {
public:
    bool canMove = true;       // off: stands, and keeps its path
    bool canSearch = true;     // looks for a new way by itself when the map changes
    float maxSpeed = 3;        // units a second
    float switchDistance = 2;  // a corner this near counts as passed: greater is rounder
    float turnSpeed = 360;     // degrees a second
    float endDistance = 0.2f;  // this near counts as there

    void SearchPath(Vec3 target);  // from its feet
    void Steer(Vec3 velocity);     // without a path: that way, around others, until Stop or a new path
    void Stop();                   // drops the path; nothing is reported
    bool HasPath() const { return walking; }
    Vec3 Feet() const { return object().WorldPosition(); }
    Vec3 Velocity() const { return velocity; }

    COMPONENT(PathFollower, Component)
    REFLECT(canMove, canSearch, maxSpeed, switchDistance, turnSpeed, endDistance)
protected:
    virtual void OnPathComplete(const WalkPath&) {}  // found; it walks from now on
    virtual void OnTargetReached() {}
    void OnEnable() override;  // overriders call these
    void OnDisable() override;

private:
    friend class PathFinding;
    void Follow(const WalkPath& path);
    bool walking = false, fresh = false;  // fresh: the crowd doesn't know the path yet
    std::optional<Vec3> steering;
    Vec3 target{0, 0, 0}, velocity{0, 0, 0}, placed{0, 0, 0};  // placed: where the crowd left it
    int agent = -1;                                            // in the crowd
};

void PathFindingModule(World& world);

}
