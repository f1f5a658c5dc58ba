#pragma once
#include "engine/anim/Tween.h"
#include "engine/nav/PathFinding.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Callback.h"

namespace Bramblewick::Farm::Pathfinding {

// Goes from corner to corner of its path by itself and turns before it starts; ends where it can't go on. Nothing on
// the farms moves by it yet: animals have the PathMover.
class SteeringMover : public BaseBehaviour {
public:
    void Move(Engine::Vec3 to, bool rotateToCamera, Callback<> onPathFound, Callback<> onEndMove);
    void Move(const Engine::SceneObject& to, Callback<> onPathFound, Callback<> onEndMove);  // stands as that does
    void Repath(Callback<> onPathFound, Callback<> onEndMove);
    void Stop();  // nothing is reported
    void Pause() { isPaused = true; }
    void Resume() { isPaused = false; }
    void ResetEndMoveAction() { onEndMove = {}; }
    bool IsMoving() const { return !path.empty(); }
    void SetLocked(bool locked) { follower->SetEnabled(!locked); }
    void SetSpeed(float moving, float running);
    void SetRunningEnabled(bool running);
    void SetPathTag(int tag) { seeker->tags = std::uint32_t(tag) | 1; }
    const std::vector<Engine::Vec3>& CurrentPath() const { return path; }  // empty: none
    COMPONENT(SteeringMover, BaseBehaviour)
    REFLECT(movingSpeed, runningSpeed, stuckUpdatesThreshold)
protected:
    void OnUpdate() override;

private:
    void Follow(std::vector<Engine::Vec3> points);
    void End();
    float movingSpeed = 5, runningSpeed = 10;
    std::int32_t stuckUpdatesThreshold = 20;  // frames
    Engine::Self<Engine::AvoidanceAgent> avoidanceAgent{this};
    Engine::Self<Engine::PathSeeker> seeker{this};
    Engine::Self<Engine::PathFollower> follower{this};
    std::vector<Engine::Vec3> path;
    std::size_t waypoint = 0;
    Engine::Vec3 destination{0}, lastPosition{0};
    float endYaw = 0;
    bool turnsAtEnd = false, isPaused = false, runs = false;
    int stuckUpdates = 0, updatesOffMap = 0;
    Engine::Tween turn;
    Callback<> onEndMove;
};

}
