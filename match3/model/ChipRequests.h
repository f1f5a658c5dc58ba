/*
 * Offers one call for each thing that can happen to a chip in the picture, on top of the table of
 * actors in FieldActors. Calls that return AnimationEvents let the caller chain its next step to
 * the animation, and the reference stands for both chips where two move together. Where a call
 * takes AddDelays, it is applied to the usual duration before the animation is made. Calls that
 * return nothing leave the caller no end to wait for.
 */
#pragma once
#include "match3/model/AnimationDurationSettings.h"
#include "match3/model/FieldActors.h"

namespace Bramblewick::Match3 {

// What the rules ask of the picture for single chips: see ViewController.
class ChipRequests : public FieldActors {
public:
    ChipRequests(Timeline& timeline, const AnimationDurationSettings& d) : FieldActors(timeline), durations(d) {}

    // ---- chips come ----
    void CreateChip(Point position, BaseChip chip);
    // Forwards as it is, so here too the cell must be empty.
    void AddChipSilently(Point position, BaseChip chip) { CreateChip(position, chip); }
    void CreateChipForcely(Point position, BaseChip chip);  // instead of the one that is there
    void SetChipActive(Point position, bool active);        // hidden or shown
    // Only the target is checked to be empty; from is just where the animation begins.
    AnimationEvents& Spawn(Point from, Point to, BaseChip chip);
    AnimationEvents& UpdateChip(Point position, BaseChip chip, AddDelays delays);
    AnimationEvents& CreatePassiveBooster(Point position, BaseChip chip, AddDelays delays);
    void AddBarrierToChip(Point position, const Barrier& barrier);
    // Ignored when no actor stands in the cell, as is FillColorBottle.
    void UpdateMoveTimer(Point position, int moves);
    void FillColorBottle(Point position, float level);
    void MockChipSprites(ChipType type, ChipBonusType bonus, const char* key);

    // ---- chips move ----
    AnimationEvents& Swap(Point from, Point to, AddDelays delays, bool targetIsEmpty);
    // targetIsEmpty must be true when no chip stands at the target, here as in Swap: otherwise an
    // actor is looked up there and missed.
    AnimationEvents& WrongSwap(Point from, Point to, AddDelays delays, bool targetIsEmpty);
    AnimationEvents& Fall(Point from, Point to);
    AnimationEvents& FallFinished(Point position);
    AnimationEvents& TeleportChip(Point from, Point to);
    AnimationEvents& MoveChipOnRoad(Point from, Point to);
    AnimationEvents& MoveChipTornEdge(Point from, Point to);
    // Exchanges two chips, so both cells must hold one.
    AnimationEvents& Shuffle(Point from, Point to);
    AnimationEvents& Shuffle(Point position);
    AnimationEvents& MoveChip(BaseChip chip, Point from, Point to, AddDelays delays);  // a flying copy
    AnimationEvents& JumpOutField(BaseChip chip, Point from, AddDelays delays);
    AnimationEvents& JumpScreen(BaseChip chip, Point from, AddDelays delays);  // to any place on the screen

    // ---- chips go ----
    AnimationEvents& DismissChip(Point position, AddDelays delays);
    AnimationEvents& DismissChipSilently(Point position, AddDelays delays);
    AnimationEvents& DismissGoalChip(Point position, AddDelays delays);
    AnimationEvents& PutTogether(Point from, Point to, AddDelays delays);
    AnimationEvents& DropIntoSpot(Point from, Point spot);

    // ---- chips react ----
    AnimationEvents& BreakBarrier(Point position, const Barrier& barrier, AddDelays delays);
    AnimationEvents& AffectBySeeker(Point position, AddDelays delays);
    // Doesn't remove the chip: whoever wants it gone has to dismiss it as well.
    AnimationEvents& AffectByColorBomb(Point position, AddDelays delays);
    AnimationEvents& ActivateColorBomb(Point position, AddDelays delays);
    AnimationEvents& NegativeReaction(Point position, AddDelays delays);
    void ChipShaking(Point position);
    void ChipHinting(Point position);
    void HideHint();
    // Starts an animation but returns no events, like ExplosionWave, so nothing can be chained to
    // its end.
    void Shake(const Point* points, int count);  // the chips around a matched line
    void ExplosionWave(Point from, AddDelays delays);

protected:
    // A reference: the settings must outlive this object, and a change to them counts from the
    // next request on.
    const AnimationDurationSettings& durations;
};

}
