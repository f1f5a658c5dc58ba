#pragma once
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Events {

// One of the puppies that show how far the player has come.
class PuppyAgentBehaviour : public BaseBehaviour {
public:
    Engine::Vec3 Position() const { return object().WorldPosition(); }
    bool CheckLocation(Engine::Vec3 point) const;  // nothing stands there already
    bool IsOnItsWay() const { return isTravelling && way.IsActive(); }
    void PlaceTo(Engine::Vec3 point);
    void LookAt(Engine::Vec3 point);
    void MoveTo(Engine::Vec3 target, float delay);  // jumps there, in several leaps when it is far
    void RollbackTo(Engine::Vec3 target) { RollbackWithPath({Position(), target}); }
    void RollbackWithPath(std::vector<Engine::Vec3> path);  // rolls through all points, after a moment of its own
    void PlayHappyAnimation() { animator->SetTrigger("Happy"); }
    void PlaySadAnimation() { animator->SetTrigger("Sad"); }
    void RunAround();  // a small round, and back, unless it is on its way

    COMPONENT(PuppyAgentBehaviour, BaseBehaviour)
    REFLECT(
        collisionMask, collisionRadius, moveTime, moveDelay, longestLeap, jumpEase, rollbackTime, minDelay, maxDelay)
private:
    void Go(Engine::Tween next, bool travels);

    std::uint32_t collisionMask = 0;  // layers of what it can't stand in
    float collisionRadius = 1.7f;
    float moveTime = 0.5f, moveDelay = 0.12f;  // of one leap; how long it crouches before
    float longestLeap = 4.5f;
    Engine::Ease jumpEase = Engine::Ease::InOutSine;
    float rollbackTime = 1.8f;
    float minDelay = 0, maxDelay = 0.4f;  // before it begins to roll
    Engine::Child<Engine::Animator> animator{this};
    Engine::Tween way;
    bool isTravelling = false;  // to another level
};

// On the animator's running state.
class PuppyRunningStateBehaviour : public Engine::StateBehaviour {
public:
    void OnStateEnter(Engine::Animator& animator, const State&) override;
};

}
