/*
 * Runs the matching, falling, idle and swap steps of a level by calling its mechanics in a set
 * order. Field::News carries what has changed from one step to the next: CheckMatches marks it
 * outdated if its own work raised events, and FallChips then renews the open places before any
 * chip moves.
 */
#include "match3/mechanics/FieldController.h"

namespace Bramblewick::Match3 {

FieldController::FieldController(Level& l)
    : possibleMoves(l.assets.hints, l.random), generator(l, possibleMoves), swap(l), createBonus(l), bonuses(l),
      cascade(l), fall(l), teleports(l), spawns(l), shuffle(l, possibleMoves), road(l), wind(l), triggers(l),
      bushes(l, BlockerType::Bush), transparentBushes(l, BlockerType::TransparentBush), recovery(l), level(l) {}

bool FieldController::CheckMatches(Field::News& news) {
    // Only a chip that has come or a cell that has changed can make a match.
    bool search = std::exchange(wasBusy, news.busy) != news.busy || news.arrivals || createBonus.HasMatches();
    // Answers true without having searched; wasBusy is already updated by then.
    if (MatchesBlocked)
        return true;
    long before = level.timeline.events;
    bool found = news.combinations && !MechanicsLocked && createBonus.ActivateCombinations();
    // The search runs even if a combination was found, since the right side of |= is evaluated
    // regardless.
    if (search)
        found |= createBonus.FindMatches(!MechanicsLocked);
    news.outdated |= level.timeline.events != before;
    return found;
}

void FieldController::FallChips(Field::News& news) {
    if (MechanicsLocked)
        return;
    bool open = news.open || news.unsteady;
    long before = level.timeline.events;
    teleports.Process();
    // The list is rebuilt only after a change, and after the teleports, which fill and empty
    // places themselves.
    if (news.outdated || level.timeline.events != before)
        news.openPlaces = level.field.OpenPlaces();
    while (open && fall.IterateFalling(news.openPlaces)) {
    }
    spawns.ProcessDropSpots();
    spawns.Process(open, news.openPlaces);
    if (news.falling)
        fall.LandChips(news.fallen, news.openPlaces);
}

void FieldController::OnFieldIdle() {
    triggers.Process();
    if (!MechanicsLocked) {
        bushes.Process();
        transparentBushes.Process();
    }
    recovery.Process();
    level.boosters.OnFieldIdle();
}

void FieldController::NotifySwap(Point from, Point to) {
    // A new move gives all chips their detours back.
    level.field.ForEach([&](Point p, const Chip& c, const Cell&) {
        if (c.Detours)
            level.field.Chips.Change(p).Detours = 0;
    });
    cascade.BeginCount();
    bushes.OnSwap();
    transparentBushes.OnSwap();
    road.NotifySwap();
    wind.NotifySwap(from, to);
    triggers.NotifySwap();
    level.boosters.NotifySwap();
}

}
