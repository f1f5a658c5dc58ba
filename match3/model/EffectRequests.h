/*
 * Declares the requests by which the rules show bonuses, explosions and flights, built on the chip
 * requests of the base class. Most take an AddDelays by value; it only points to the caller's
 * callable, so it has to be used up before the request returns, and a lambda written in the call
 * lives just long enough. The events that come back are the place to attach what should happen
 * during the animation.
 */
#pragma once
#include "match3/model/ChipRequests.h"

namespace Bramblewick::Match3 {

// What the rules ask of the picture for bonuses, explosions and what flies over the field: see ViewController.
class EffectRequests : public ChipRequests {
public:
    using ChipRequests::ChipRequests;

    // ---- bonuses and explosions ----
    AnimationEvents& ActivateHorizontalBonus(Point position, BaseChip bonus, AddDelays delays);
    AnimationEvents& ActivateVerticalBonus(Point position, ChipType type, AddDelays delays);
    // Along with the explosion this requests a wave at the same position, as do the other area
    // bonuses below.
    AnimationEvents& ActivateAOEStage1(Point position, ChipType type, AddDelays delays);
    AnimationEvents& ActivateAOEStage2(Point position, ChipType type, AddDelays delays);
    AnimationEvents& ActivateAOECombo(Point position, ChipType type, AddDelays delays);
    AnimationEvents& ActivateDoubleAOE(Point position, ChipType type, AddDelays delays);
    // The bomb must be of bonus type AOEStage1.
    AnimationEvents& CombinationAOEAndLine(Point start, BaseChip bomb, AddDelays delays);
    AnimationEvents& CombinationColorBombAndColorBomb(Point explosion, Point combination, AddDelays delays);
    AnimationEvents& CreateCombination(Point from, BaseChip fromChip, Point to, BaseChip toChip, AddDelays delays);
    AnimationEvents& LetColorBombTentacle(Point from, Point to, AddDelays delays);
    AnimationEvents& LetColorBombTentacle(Point one, Point two, Point to, AddDelays delays);  // from between two points
    // Seconds becomes the only step of the timing, before delays is applied.
    AnimationEvents& ColorBombSplash(Point one, Point two, float seconds, AddDelays delays);
    AnimationEvents& ActivateSeeker(BaseChip chip, Point from, Point to, AddDelays delays);
    AnimationEvents& ActivateSeekerCombo(
        BaseChip combo, Point seeker, Point combination, Point target, AddDelays delays);
    AnimationEvents& SeekerCross(AddDelays delays, const std::vector<Point>& points);
    // Returns no events, so nothing can be made to wait for it through this call.
    void BoxWithSeekersExplosion(Point position, ChipType type, AddDelays delays);
    AnimationEvents& TriggeredExplosion(Point position);

    // ---- flights ----
    AnimationEvents& AnimateChipGoalCollected(
        Point position, BaseChip chip, const GoalViewData& data, AddDelays delays);
    AnimationEvents& AnimateChipGoalCollectedBetween(Point one, Point two, BaseChip chip, int spot, AddDelays delays);
    AnimationEvents& AnimateDropItemCollected(Point position, Resource resource, int spot, AddDelays delays);
    AnimationEvents& AnimateExtraResourceCollected(Point position, Resource resource, int spot, AddDelays delays);
    // The object's corner must still be in hidden, and leaves it when the animation starts.
    AnimationEvents& CollectHiddenObject(
        const HiddenObjectSettings& object, Resource resource, int spot, AddDelays delays);
    AnimationEvents& AnimateMovesChipCollected(Point position, ChipType type, AddDelays delays);
    AnimationEvents& AnimateCoinCollected(Point position, AddDelays delays);
    AnimationEvents& CoinTrail(Point to, AddDelays delays);  // from the moves counter
    AnimationEvents& CoinTrail(Point from, Point to, AddDelays delays);
    AnimationEvents& SurpriseBoxSpawn(Point from, Point to, AddDelays delays);

protected:
    AnimationEvents& OfFieldWith(Act act, const Duration& time, Point from, Point to, BaseChip chip);
    // This class only searches and erases, so a derived class has to put the corners in before
    // CollectHiddenObject is called.
    std::vector<Point> hidden;  // hidden objects still to be collected, by their corner

private:
    // Shared by the collecting requests; act also decides how the animation is pushed.
    AnimationEvents& Flight(Act act, const Duration& time, Point from, Point between, BaseChip chip, Resource resource,
        int spot, Engine::Vec3 location);
};

}
