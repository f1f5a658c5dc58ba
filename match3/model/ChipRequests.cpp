/*
 * Turns requests about chips into animations and keeps the table of which actor stands in which
 * cell in step with them. A typical request looks up the actor of a cell, with a message in case
 * there is none, gives it an act, a duration and a way to push, and returns the events to which
 * callers attach what comes next. Chips that change cells are entered in the new one by Land, from
 * a callback of their animation. Effects that belong to no single actor, such as flying copies and
 * waves, go through OfField and Start. There may be no pictures, and calls to them are skipped
 * then.
 */
#include "match3/model/ChipRequests.h"
#include "match3/model/Require.h"

namespace Bramblewick::Match3 {

// How many cells away a match still shakes and an explosion still pushes the chips.
static constexpr int shakeReach = 2, waveReach = 3;

// ---- Chips come ----

void ChipRequests::CreateChip(Point p, BaseChip chip) {
    // An occupied cell is an error here, whereas CreateChipForcely clears it first.
    Require(!ChipAt(p), "Chip View at {0} is not null", {p});
    AddChipToField(p, chip, p);
}

void ChipRequests::CreateChipForcely(Point p, BaseChip chip) {
    // The old actor has to be out of the cell before the new one goes in. Nobody waits for its
    // dismissal: the returned events are dropped.
    if (ChipAt(p))
        DismissChip(p, {});
    AddChipToField(p, chip, p);
}

void ChipRequests::SetChipActive(Point p, bool active) {
    // A cell without an actor is passed over. The flag is kept even when there are no pictures to
    // tell.
    if (auto* actor = ChipAt(p)) {
        actor->active = active;
        if (pictures)
            pictures->ChipActive(*actor);
    }
}

AnimationEvents& ChipRequests::Spawn(Point from, Point to, BaseChip chip) {
    Require(!ChipAt(to), "Spawn: chip view at position {0} is not null", {to});
    // The actor belongs to the target cell from the start, though its animation comes from the
    // other one, so it needs no Land at the finish as in Fall.
    auto* actor = AddChipToField(to, chip, from);
    Require(actor, "Spawn: there is no chip for {0}", {to});
    return OfChip(*actor, Act::FallCycle, durations.chips.fallOneCell, from, to, Push::AddInstantly);
}

AnimationEvents& ChipRequests::UpdateChip(Point p, BaseChip chip, AddDelays delays) {
    auto& actor = Take(p, "Update Chip: chip view at position {0} is null");
    auto& events = OfChip(actor, Act::UpdateChip, delays(durations.chips.updateChip), p, p, Push::Add);
    // The actor keeps its old kind until this animation starts, as others may be ahead of it in
    // the queue. The new kind is captured by value because the callback may run after this call
    // has returned.
    return events.OnStart([&actor, chip] { actor.chip = chip; });
}

AnimationEvents& ChipRequests::CreatePassiveBooster(Point p, BaseChip chip, AddDelays delays) {
    auto& actor = Take(p, "Create Passive Bonus = chip at {0} is null");
    auto& events =
        OfChip(actor, Act::CreatePassiveBooster, delays(durations.chips.updateChip), p, p, Push::PushNotCount);
    // The kind changes at the start and the time is the same as in UpdateChip; the act and the way
    // to push set the two apart.
    return events.OnStart([&actor, chip] { actor.chip = chip; });
}

void ChipRequests::AddBarrierToChip(Point p, const Barrier& barrier) {
    // Take comes before the test of pictures, so a missing actor is noticed without pictures too.
    auto& actor = Take(p, "Add Barrier To Chip: View at {0} is null");
    if (pictures)
        pictures->BarrierAdded(actor, barrier);
}

void ChipRequests::UpdateMoveTimer(Point p, int moves) {
    // One that is falling shows it when it lands.
    if (auto* actor = ChipAt(p); actor && pictures)
        pictures->MoveTimer(*actor, moves);
}

void ChipRequests::FillColorBottle(Point p, float level) {
    if (auto* actor = ChipAt(p); actor && pictures)
        pictures->ColorBottle(*actor, level);
}

void ChipRequests::MockChipSprites(ChipType type, ChipBonusType bonus, const char* key) {
    if (pictures)
        pictures->MockChipSprites({type, bonus}, key);
}

// ---- Chips move ----

AnimationEvents& ChipRequests::Swap(Point from, Point to, AddDelays delays, bool targetIsEmpty) {
    HideHint();
    auto time = delays(durations.chips.swap);
    auto& a = TakeAway(from, "Swap From: Can't find chip view at position {0}");
    // The actor gets its new cell only when the animation finishes. The callback holds it by
    // reference, so it must live until then.
    auto& moving = OfChip(a, Act::SwapForeground, time, from, to, Push::Add).OnFinish([this, &a, to] { Land(a, to); });
    // With an empty target only one chip moves, and there is no second actor to ask for.
    if (targetIsEmpty)
        return moving;
    auto& b = TakeAway(to, "Swap To: Can't find chip view at position {0}");
    return SynchronizedEvents(moving,
        OfChip(b, Act::SwapBackground, time, to, from, Push::Add).OnFinish([this, &b, from] { Land(b, from); }));
}

AnimationEvents& ChipRequests::WrongSwap(Point from, Point to, AddDelays delays, bool targetIsEmpty) {
    auto time = delays(durations.chips.swap);
    auto thereAndBack = [&](Point at, Point other, Act there, Act back, const char* message) -> AnimationEvents& {
        // Both chips end where they began, so they are only looked up: they keep their cells and
        // nothing lands.
        auto& actor = Take(at, message);
        // The way back is made only once the way there is over. By then the parameters of the
        // outer lambda are gone, which is why at, other and back are captured by value. The
        // caller's delays are in the first time alone: the return lasts the plain swap time.
        return EventsSequence(
            OfChip(actor, there, time, at, other, Push::Add), [this, &actor, at, other, back]() -> AnimationEvents& {
                return OfChip(actor, back, durations.chips.swap, other, at, Push::Add);
            });
    };
    // The acts change over on the return: the chip that went out as foreground comes back as
    // background, and its partner the other way round.
    auto& moving = thereAndBack(
        from, to, Act::SwapForeground, Act::SwapBackground, "Swap From: Can't find chip view at position {0}");
    if (targetIsEmpty)
        return moving;
    return SynchronizedEvents(moving,
        thereAndBack(
            to, from, Act::SwapBackground, Act::SwapForeground, "Swap To: Can't find chip view at position {0}"));
}

AnimationEvents& ChipRequests::Fall(Point from, Point to) {
    auto& actor = TakeAway(from, "Fall: Chip at position {0} is null.");
    return OfChip(actor, Act::FallCycle, durations.chips.fallOneCell, from, to, Push::AddInstantly)
        .OnFinish([this, &actor, to] { Land(actor, to); });
}

AnimationEvents& ChipRequests::FallFinished(Point p) {
    // The chip is looked up in p, so this can be asked only after Land has put it there.
    return OfChip(Take(p, "Fall finishing: Chip at position {0} is null."), Act::FallFinish,
        durations.chips.fallFinishing, p, p, Push::Add);
}

AnimationEvents& ChipRequests::TeleportChip(Point from, Point to) {
    auto& actor = TakeAway(from, "Teleport chip: Chip at position {0} is null.");
    // Lands on iteration 0 and not at the finish, so the actor can stand in its new cell while the
    // rest of the animation still runs.
    return OfChip(actor, Act::Teleport, durations.chips.fallThroughTeleport, from, to, Push::Add)
        .OnIteration(0, [this, &actor, to] { Land(actor, to); });
}

AnimationEvents& ChipRequests::MoveChipOnRoad(Point from, Point to) {
    return Carry(from, to, Act::MoveOnRoad, durations.chips.moveOnRoad);
}
AnimationEvents& ChipRequests::MoveChipTornEdge(Point from, Point to) {
    // Goes the same way as MoveChipOnRoad; only the act and the time differ.
    return Carry(from, to, Act::MoveTornEdge, durations.chips.moveTornEdge);
}

AnimationEvents& ChipRequests::Shuffle(Point from, Point to) {
    auto &a = Take(from, "Shuffle: Can't find chip at position {0}"),
         &b = Take(to, "Shuffle: Can't find chip at position {0}");
    // Both actors must be found before the cells are cleared, or the second lookup would find
    // nothing. The cells then stay empty until the chips land.
    chips[from] = chips[to] = nullptr;
    return SynchronizedEvents(
        OfChip(a, Act::Shuffle, durations.chips.shuffle, from, to, Push::Add).OnFinish([this, &a, to] { Land(a, to); }),
        OfChip(b, Act::Shuffle, durations.chips.shuffle, to, from, Push::Add).OnFinish([this, &b, from] {
            Land(b, from);
        }));
}

AnimationEvents& ChipRequests::Shuffle(Point p) {
    // For a chip that stays where it is: the cell keeps its actor, so nothing is cleared and
    // nothing lands.
    return OfChip(
        Take(p, "Shuffle: Can't find chip at position {0}"), Act::Shuffle, durations.chips.shuffle, p, p, Push::Add);
}

AnimationEvents& ChipRequests::MoveChip(BaseChip chip, Point from, Point to, AddDelays delays) {
    auto& a = OfField(Act::MoveChip, delays(durations.field.moveChip), from, to);
    // The copy is an animation of the field and not of an actor, so no cell changes. Its kind has
    // to be set before Start.
    a.shown.chip = chip;
    return Start(a);
}

AnimationEvents& ChipRequests::JumpOutField(BaseChip chip, Point from, AddDelays delays) {
    // No target cell is known, so from fills both ends.
    auto& a = OfField(Act::JumpOutField, delays(durations.chips.jumpOutFromField), from, from);
    a.shown.chip = chip;
    return Start(a);
}
AnimationEvents& ChipRequests::JumpScreen(BaseChip chip, Point from, AddDelays delays) {
    // Lasts as long as JumpOutField; the act tells the two apart.
    auto& a = OfField(Act::JumpScreen, delays(durations.chips.jumpOutFromField), from, from);
    a.shown.chip = chip;
    return Start(a);
}

// ---- Chips go ----

AnimationEvents& ChipRequests::DismissChip(Point p, AddDelays delays) {
    // The actor is taken from its cell before its animation begins, so a new chip can move in
    // while the old one is still vanishing. CreateChipForcely relies on this.
    return Remove(TakeAway(p, "Dismiss: can't find chip view at position {0}"), Act::Dismiss,
        delays(durations.chips.dismiss), p, p, Push::PushThrough, 2);
}
AnimationEvents& ChipRequests::DismissChipSilently(Point p, AddDelays delays) {
    return Remove(TakeAway(p, "Dismiss Silently: can't find chip view at position {0}"), Act::DismissSilently,
        delays(durations.chips.dismiss), p, p, Push::PushThrough, 0);
}
AnimationEvents& ChipRequests::DismissGoalChip(Point p, AddDelays delays) {
    return Remove(TakeAway(p, "Dismiss Goal: can't find chip view at position {0}"), Act::DismissGoal,
        delays(durations.chips.dismissGoal), p, p, Push::PushThrough, 1);
}
AnimationEvents& ChipRequests::PutTogether(Point from, Point to, AddDelays delays) {
    // Unlike the dismissals this one has two different ends, but the chip is removed and never
    // lands, so the table entry for the target isn't touched.
    return Remove(TakeAway(from, "Put Together: chip view at position {0} is null"), Act::PutTogether,
        delays(durations.chips.putTogether), from, to, Push::Add, 1);
}
AnimationEvents& ChipRequests::DropIntoSpot(Point from, Point spot) {
    // Timed like a fall of one cell, with no delays from the caller.
    return Remove(TakeAway(from, "Drop Into Spot: Can't find chip view at position {0}"), Act::DropIntoSpot,
        durations.chips.fallOneCell, from, spot, Push::Add, -1);
}

// ---- Chips react ----

AnimationEvents& ChipRequests::BreakBarrier(Point p, const Barrier& barrier, AddDelays delays) {
    auto& actor = Take(p, "Break Barrier: View at {0} is null");
    // Put together here and not by OfChip, because the actor and the barrier's value must be in
    // shown before the queue starts the animation. The value is read now, so it is the one at the
    // time of the request.
    auto& a = Begin(actor.queue, Act::BreakBarrier, delays(durations.chips.dismiss), p, p);
    a.shown.chipActor = &actor;
    a.shown.number = barrier.Value();
    actor.queue.Start(a, Push::Add);
    return a.events;
}
AnimationEvents& ChipRequests::AffectBySeeker(Point p, AddDelays delays) {
    // What waits in its queue still comes: unlike a dismissed chip it goes on living until the seeker lands.
    return OfChip(Take(p, "SeekerTarget: can't find chip view at position {0}"), Act::SeekerTarget,
        delays(durations.chips.dismiss), p, p, Push::PushThrough);
}
AnimationEvents& ChipRequests::AffectByColorBomb(Point p, AddDelays delays) {
    // The base time is fixed here and doesn't come from the settings; the caller's delays are
    // still applied to it.
    return OfChip(Take(p, "Dismiss By ColorBomb: can't find chip view at position {0}"), Act::AffectByColorBomb,
        delays(Duration{0, {0.01f}, 0}), p, p, Push::PushThrough);
}
AnimationEvents& ChipRequests::ActivateColorBomb(Point p, AddDelays delays) {
    // Uses the time of a dismissal, but the bomb is only looked up and keeps its cell.
    return OfChip(Take(p, "Activate color bomb at position {0}: has no view"), Act::ActivateColorBomb,
        delays(durations.chips.dismiss), p, p, Push::PushThrough);
}
AnimationEvents& ChipRequests::NegativeReaction(Point p, AddDelays delays) {
    return OfChip(Take(p, "NegativeReaction: can't find chip view at position {0}"), Act::NegativeReaction,
        delays(durations.chips.negativeReaction), p, p, Push::PushThrough);
}
void ChipRequests::ChipShaking(Point p) {
    auto& actor = Take(p, "Chip Shake: no chip view on {0}");
    if (pictures)
        pictures->ChipShaking(actor);
}
void ChipRequests::ChipHinting(Point p) {
    auto& actor = Take(p, "Chip Hinting: no chip view on {0}");
    if (pictures)
        pictures->ChipHinting(actor);
}

void ChipRequests::Shake(const Point* points, int count) {
    // Needs at least one point, as the first and the last become the ends: with a count of 3,
    // points[0] and points[2]. The points are copied, so the caller's array may go after the call.
    auto& a = OfField(Act::RadialShake, durations.chips.radialShake, points[0], points[count - 1]);
    a.shown.points.assign(points, points + count);
    a.shown.number = shakeReach;
    Start(a);
}

void ChipRequests::ExplosionWave(Point from, AddDelays delays) {
    // One animation for the whole ring of chips: it lasts until the wave has passed the farthest.
    auto& a = OfField(Act::ExplosionWave,
        delays(durations.AddExplosionTime(durations.chips.explosionWave, 1, waveReach - 1)), from, from);
    // The reach has also gone into the time above, as waveReach - 1 = 2, so a change to the
    // constant alters both.
    a.shown.number = waveReach;
    Start(a);
}
void ChipRequests::HideHint() {
    if (pictures)
        pictures->HideHint();
}

}
