/*
 * Moves a puppy over the map with one tween at a time, held in way, while flags and triggers on
 * the animator choose the matching animation. A new move kills the old tween and hands its own to
 * Go, which also notes whether it is a journey. IsOnItsWay needs both that note and an active
 * tween, so a journey may cut a small round short, but RunAround gives up while a journey lasts.
 */
#include "events/adventure/map/PuppyAgentBehaviour.h"
#include "engine/base/Random.h"
#include "engine/input/Collider.h"

namespace Bramblewick::Events {

using namespace Engine;

// With no mask set, every point counts as free. The sphere gets half of collisionRadius: 0.85 for
// the default 1.7.
bool PuppyAgentBehaviour::CheckLocation(Vec3 point) const {
    return !collisionMask || !OverlapSphere(world(), point, collisionRadius / 2, collisionMask);
}

void PuppyAgentBehaviour::Go(Tween next, bool travels) {
    way = next;
    isTravelling = travels;
}

void PuppyAgentBehaviour::PlaceTo(Vec3 point) {
    // A tween left running would carry the puppy off again from its new place.
    way.Kill();
    object().SetWorldPosition(point);
}

// It is a picture that looks to the left, so it can only be turned round.
void PuppyAgentBehaviour::LookAt(Vec3 point) {
    const float side = point.x - Position().x;
    // Within 0.05 to either side it keeps facing as it did, so a target almost straight ahead does
    // not flip it.
    if (std::abs(side) > 0.05f)
        object().SetLocalScale({side > 0 ? -1 : 1, 1, 1});
}

void PuppyAgentBehaviour::MoveTo(Vec3 target, float delay) {
    way.Kill();
    const Vec3 from = Position();
    // With leaps of at most 4.5, a way of 10 units takes ceil(2.22) = 3 equal leaps of 3.33. A
    // target where it already stands still gives one leap, on the spot.
    const int leaps = std::max(1, int(std::ceil(glm::distance(from, target) / longestLeap)));
    auto jumps = Tween::Sequence(this);
    jumps.Interval(delay);
    for (int leap = 1; leap <= leaps; ++leap) {
        jumps.Call(this, [this, target] {
            LookAt(target);
            animator->SetTrigger("Jump");
        });
        jumps.Interval(moveDelay);
        const Vec3 there = glm::mix(from, target, float(leap) / float(leaps));
        jumps.Append(Tween::LocalMove(object(), there, moveTime).Eased(jumpEase));
    }
    Go(jumps, true);
}

void PuppyAgentBehaviour::RollbackWithPath(std::vector<Vec3> path) {
    if (path.empty())
        return;
    way.Kill();
    // Taken before the path is moved into the tween, which leaves the vector without its points.
    const Vec3 end = path.back();
    const float delay = ChanceForShow(*this).Range(minDelay, maxDelay);
    Go(Tween::Along(object(), Path(std::move(path)), rollbackTime, true)
            .Delayed(delay)
            .OnStart(this,
                [this, end] {
                    LookAt(end);
                    animator->SetBool("Roll", true);
                })
            .OnKill(this, [this] { animator->SetBool("Roll", false); }),
        true);
}

void PuppyAgentBehaviour::RunAround() {
    if (IsOnItsWay())
        return;
    // Killed before Running is set: an old round clears that flag in its OnKill, and would
    // otherwise switch off the run that starts here.
    way.Kill();
    animator->SetBool("Running", true);
    const float angle = glm::radians(float(ChanceForShow(*this).Range(0, 180)));
    const Vec3 home = Position();
    const auto around = [&](float a) { return home + Vec3(std::sin(a), 0, std::cos(a)) * 2.0f; };
    // The two stops lie 60 degrees apart on a circle of 2 units around home, so the three points
    // form a triangle with equal sides of 2.
    const std::pair<Vec3, float> stops[] = {
        {around(angle), 0.5f}, {around(angle + glm::radians(60.0f)), 0.5f}, {home, 0.4f}};
    auto round = Tween::Sequence(this);
    round.Interval(0.4f);
    for (auto [there, seconds] : stops) {
        round.Call(this, [this, there] { LookAt(there); });
        round.Append(Tween::LocalMove(object(), there, seconds));
    }
    Go(round.OnKill(this, [this] { animator->SetBool("Running", false); }), false);
}

void PuppyRunningStateBehaviour::OnStateEnter(Animator& animator, const State&) {
    if (auto* puppy = animator.object().GetComponentInParent<PuppyAgentBehaviour>())
        puppy->RunAround();
}

}
