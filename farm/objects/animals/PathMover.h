#pragma once
#include "engine/anim/Tween.h"
#include "engine/nav/PathFinding.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

// How animals get from one place to another.
namespace Bramblewick::Farm::Pathfinding {

enum class MovementType { Standing = 0, Stopping = 1, Moving = 10, Running = 20 };

struct MovingBuilder {
    MovementType Type = MovementType::Standing;
    Engine::Vec3 Destination{0};
    Callback<const Engine::WalkPath&> OnPathFound, OnRepathFound;  // the latter after it was stuck
    Callback<> OnEndMoveOnPath, OnEndMoveOnRepath;
    Callback<Engine::Vec3> OnStuck;  // it has stopped there
    bool IsMoving() const { return Type >= MovementType::Moving; }
};

// Walks and runs, each at its speed.
class FarmPathFollower : public Engine::PathFollower {
public:
    void SearchPath(MovementType type, std::optional<Engine::Vec3> to, Callback<const Engine::WalkPath&> pathFound,
        Callback<> endMove);
    float GetSpeedByType(MovementType type) const;
    void SetSpeedParams(float moving, float running) {
        movingSpeed = moving;
        runningSpeed = running;
    }
    void ResetEndMoveAction() { onEndMove = {}; }
    void StopTurning() { turn.Kill(); }
    COMPONENT(FarmPathFollower, Engine::PathFollower)
    REFLECT(movingSpeed, runningSpeed)
protected:
    void OnPathComplete(const Engine::WalkPath& path) override;
    void OnTargetReached() override;

private:
    float movingSpeed = 5, runningSpeed = 10;
    Callback<const Engine::WalkPath&> onPathFound;
    Callback<> onEndMove;
    Engine::Tween turn;  // after arriving
};

// Plays one move after the other, and notices when there is no way on.
class PathMover : public BaseBehaviour {
public:
    void Move(MovingBuilder builder);
    void Repath();
    void ResetEndMoveAction() { aiPath->ResetEndMoveAction(); }  // a move that is replaced reports no end
    void Pause();
    void StopTurning() { aiPath->StopTurning(); }  // after a move: somebody else turns it now
    void Forget();                                 // the move and its path; nothing is reported
    bool IsMoving() const { return currentBuilder.IsMoving() && aiPath->canMove; }
    void SetLocked(bool locked);  // stands, and all others go around it
    void SetSpeed(float moving, float running) { aiPath->SetSpeedParams(moving, running); }
    void SetRadius(float radius);
    void SetPathTag(int tag) { seeker->tags = std::uint32_t(tag) | 1; }  // a bit mask; all may walk on tag 0
    COMPONENT(PathMover, BaseBehaviour)
    REFLECT(stuckUpdatesThreshold, repathOnStuck, stuckSpeedRatio)
protected:
    void OnAwake() override { sceneSwitchDistance = aiPath->switchDistance; }
    void OnStart() override { StartRoutine(WatchStuck()); }

private:
    void Start(const Callback<const Engine::WalkPath&>& found, const Callback<>& ended);
    Engine::Routine WatchStuck();
    void OnStuck();

    std::int32_t stuckUpdatesThreshold = 20;  // seconds without a step
    bool repathOnStuck = false;               // off: it gives up and stands
    float stuckSpeedRatio = 0.2f;
    Engine::Self<Engine::AvoidanceAgent> avoidanceAgent{this};
    Engine::Self<Engine::PathSeeker> seeker{this};
    Engine::Self<FarmPathFollower> aiPath{this};
    MovingBuilder currentBuilder;
    Engine::Vec3 lastPosition{0};
    int stuckUpdates = 0;
    float patience = 0;  // seconds until it gives up: in a crowd one may move and never arrive
    float sceneSwitchDistance = 2;
};

}
