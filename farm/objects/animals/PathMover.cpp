#include "farm/objects/animals/PathMover.h"

namespace Bramblewick::Farm::Pathfinding {

float FarmPathFollower::GetSpeedByType(MovementType type) const {
    return type == MovementType::Running ? runningSpeed : type == MovementType::Standing ? 0 : movingSpeed;
}

void FarmPathFollower::SearchPath(
    MovementType type, std::optional<Vec3> to, Callback<const WalkPath&> pathFound, Callback<> endMove) {
    if (!to)
        return world().journal.Write(Severity::Error, "TargetPosition is null");
    turn.Kill();
    maxSpeed = GetSpeedByType(type);
    onPathFound = std::move(pathFound);
    onEndMove = std::move(endMove);
    PathFollower::SearchPath(*to);
}

void FarmPathFollower::OnPathComplete(const WalkPath& path) {
    PathFollower::OnPathComplete(path);
    if (path.points.empty())  // no way at all: it has arrived as far as it can
        onEndMove();
    else
        onPathFound(path);
}

void FarmPathFollower::OnTargetReached() {
    PathFollower::OnTargetReached();
    // Roughly towards the viewer.
    turn = Tween::RotateTo(object(), Vec3(0, ChanceForShow(*this).Range(-40.0f, 140.0f), 0), 0.5f);
    onEndMove();
}

void PathMover::Start(const Callback<const WalkPath&>& found, const Callback<>& ended) {
    aiPath->canMove = true;
    auto begin = [this, found](const WalkPath& path) {
        float length = 0;
        for (std::size_t i = 1; i < path.points.size(); ++i)
            length += glm::distance(path.points[i - 1], path.points[i]);
        patience = 2 + 1.5f * length / std::max(aiPath->maxSpeed, 0.1f);
        found(path);
    };
    // Standing before anybody hears of it: the answer may be the next move.
    auto end = [this, ended] {
        currentBuilder = {};
        ended();
    };
    aiPath->SearchPath(currentBuilder.Type, currentBuilder.Destination, {this, begin}, {this, end});
}

void PathMover::Move(MovingBuilder builder) {
    currentBuilder = std::move(builder);
    Start(currentBuilder.OnPathFound, currentBuilder.OnEndMoveOnPath);
}
void PathMover::Repath() { Start(currentBuilder.OnRepathFound, currentBuilder.OnEndMoveOnRepath); }

void PathMover::Pause() {
    if (IsMoving())
        aiPath->canMove = false;
}

void PathMover::Forget() {
    currentBuilder = {};
    aiPath->ResetEndMoveAction();
    aiPath->Stop();
}

void PathMover::SetLocked(bool locked) {
    avoidanceAgent->locked = locked;
    aiPath->canMove = aiPath->canSearch = !locked;
}

void PathMover::SetRadius(float radius) {
    // Those who walk come closer to each other than the places that they keep: with more, many never arrive.
    avoidanceAgent->radius = radius * 0.45f;
    aiPath->switchDistance = sceneSwitchDistance * radius;
}

Routine PathMover::WatchStuck() {
    while (true) {
        co_await Seconds{1};
        const Vec3 position = object().WorldPosition();
        if (IsMoving()) {
            // Against one frame's time: only who has hardly moved for a second is slow.
            const float speed = glm::distance(position, lastPosition) / std::max(world().scheduler.DeltaTime(), 1e-4f);
            stuckUpdates = speed <= aiPath->maxSpeed * stuckSpeedRatio ? stuckUpdates + 1 : 0;
            if (stuckUpdates > stuckUpdatesThreshold || --patience < 0)
                OnStuck();
        }
        lastPosition = position;
    }
}

void PathMover::OnStuck() {
    stuckUpdates = 0;
    if (repathOnStuck)
        return Repath();
    const Vec3 here = object().WorldPosition();
    Move({.Type = MovementType::Stopping,
        .Destination = here,
        .OnPathFound = currentBuilder.OnPathFound,
        .OnRepathFound = {},
        .OnEndMoveOnPath = {this,
            [this, stuck = currentBuilder.OnStuck, ended = currentBuilder.OnEndMoveOnPath] {
                stuck(object().WorldPosition());
                ended();
            }},
        .OnEndMoveOnRepath = {},
        .OnStuck = {}});
}

}
