#pragma once
#include "match3/model/FieldPictures.h"
#include "match3/model/GridField.h"
#include <deque>

namespace Bramblewick::Match3 {

// What stands for the chips and cells in the picture: which of them is where, and how their animations are begun. A
// chip in motion stands nowhere until it lands.
class FieldActors {
public:
    explicit FieldActors(Timeline& timeline);
    ~FieldActors();
    FieldActors(const FieldActors&) = delete;

    ChipActor* ChipAt(Point p) const { return chips.Contains(p) ? chips[p] : nullptr; }
    CellActor* CellAt(Point p) const { return cells.Contains(p) ? cells[p] : nullptr; }
    bool AllAnimationsFinished() const { return countAnimation == 0; }
    void StopAllAnimations();

protected:
    using Push = AbstractAnimationQueue::Push;
    void Initialize(const Field& field, FieldPictures* pictures);  // one actor for each chip and cell

    // ---- the chip of a place; throws the message when there is none ----
    ChipActor& Take(Point p, const char* message);
    ChipActor& TakeAway(Point p, const char* message);  // out of its place
    ChipActor* AddChipToField(Point p, BaseChip chip, Point at);
    void Land(ChipActor& actor, Point p) {
        actor.Position = p;
        chips[p] = &actor;
        ShowCount(actor, p);
    }
    CellActor& CellActorAt(Point p, const char* message = "Cell view at position {0} is null");

    // ---- animations ----
    Animation& Begin(AbstractAnimationQueue& queue, Act act, const Duration& time, Point from, Point to);
    AnimationEvents& OfChip(
        ChipActor& actor, Act act, const Duration& time, Point from, Point to, Push push, int clearsQueueAt = -1);
    AnimationEvents& Remove(ChipActor& actor, Act act, const Duration& time, Point from, Point to, Push push,
        int clearsQueueAt);  // back to the pool when it is over
    AnimationEvents& Carry(Point from, Point to, Act act, const Duration& time);
    AnimationEvents& OfCell(Point p, Act act, const Duration& time, const Cell* cell, Push push);
    AnimationEvents& CarryCell(Point from, Point to, Act act, const Duration& time);
    Animation& OfField(Act act, const Duration& time, Point from, Point to);  // fill it, then Start it
    AnimationEvents& Start(Animation& animation, Push push = Push::PushThrough);

    FieldPictures* pictures = nullptr;
    GridField<ChipActor*> chips;
    GridField<CellActor*> cells;

private:
    void Return(ChipActor& actor);              // to the pool
    void ShowCount(ChipActor& actor, Point p);  // on move bombs and bottles: it may have changed on the way
    Timeline& timeline;
    AbstractAnimationQueue fieldQueue;
    const Field* field = nullptr;
    std::deque<ChipActor> allChips;
    std::deque<CellActor> allCells;
    std::vector<ChipActor*> freeChips;
    int countAnimation = 0;
};

}
