#include "farm/objects/animals/SteeringMover.h"
#include "framework/core/Tools.h"

namespace Bramblewick::Farm::Pathfinding {

static float Distance(Vec3 a, Vec3 b) { return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z)); }

void SteeringMover::Move(Vec3 to, bool rotateToCamera, Callback<> onPathFound, Callback<> onEnd) {
    destination = to;
    turnsAtEnd = rotateToCamera;
    endYaw = ChanceForShow(*this).Range(-40.0f, 140.0f);
    Repath(std::move(onPathFound), std::move(onEnd));
}

void SteeringMover::Move(const SceneObject& to, Callback<> onPathFound, Callback<> onEnd) {
    Move(to.WorldPosition(), true, std::move(onPathFound), std::move(onEnd));
    endYaw = to.LocalAngles().y;
}

void SteeringMover::Repath(Callback<> onPathFound, Callback<> onEnd) {
    seeker->StartPath(object().WorldPosition(), destination,
        [this, found = std::move(onPathFound), ended = std::move(onEnd)](const WalkPath& way) {
            Follow(way.points);
            onEndMove = ended;
            found();
        });
}

void SteeringMover::Follow(std::vector<Vec3> points) {
    Stop();
    if (points.size() < 2)
        return;
    path = std::move(points);
    path[0] = lastPosition = object().WorldPosition();
    waypoint = 1;
    stuckUpdates = updatesOffMap = 0;
    const Vec3 way = path[1] - path[0];
    const float yaw = glm::degrees(std::atan2(way.x, way.z));
    const float turns = Tools::AngleDiff(object().LocalAngles().y, yaw) / 360;
    if (turns > 0.1f)  // first it looks where it goes
        turn = Tween::RotateTo(object(), Vec3(0, yaw, 0), turns);
}

void SteeringMover::OnUpdate() {
    if (path.empty() || turn.IsActive())
        return;
    if (isPaused)
        return follower->Stop();
    const Vec3 position = object().WorldPosition();
    const float speed = runs ? runningSpeed : movingSpeed;
    const float seconds = std::max(world().scheduler.DeltaTime(), 1e-4f);
    stuckUpdates = Distance(position, lastPosition) / seconds <= speed * 0.2f ? stuckUpdates + 1 : 0;
    lastPosition = position;
    updatesOffMap = PathFinding::Of(*this).IsWalkable(position) ? 0 : updatesOffMap + 1;
    if (updatesOffMap > 30)
        return End();
    if (Distance(position, path[waypoint]) < 1.1f * avoidanceAgent->radius || stuckUpdates > stuckUpdatesThreshold) {
        stuckUpdates = 0;
        if (++waypoint == path.size())
            return End();
    }
    const Vec3 way = path[waypoint] - position;
    if (const float length = glm::length(Vec2(way.x, way.z)); length > 1e-4f)
        follower->Steer(Vec3(way.x, 0, way.z) * (speed / length));
}

void SteeringMover::End() {
    Stop();
    if (turnsAtEnd)
        turn = Tween::RotateTo(object(), Vec3(0, endYaw, 0), 0.5f);
    auto ended = std::exchange(onEndMove, {});
    ended();
}

void SteeringMover::Stop() {
    turn.Kill();
    path.clear();
    follower->Stop();
}

void SteeringMover::SetSpeed(float moving, float running) {
    movingSpeed = moving;
    runningSpeed = running;
    SetRunningEnabled(runs);
}
void SteeringMover::SetRunningEnabled(bool running) {
    runs = running;
    follower->maxSpeed = runs ? runningSpeed : movingSpeed;
}

}
