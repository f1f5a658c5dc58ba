#include "match3/model/FieldActors.h"
#include "match3/model/Field.h"
#include "match3/model/Require.h"

namespace Bramblewick::Match3 {

FieldActors::FieldActors(Timeline& t) : timeline(t), fieldQueue(t) {}
FieldActors::~FieldActors() { timeline.watcher = nullptr; }

void FieldActors::Initialize(const Field& f, FieldPictures* p) {
    field = &f;
    timeline.watcher = pictures = p;
    chips = GridField<ChipActor*>(f.Size());
    cells = GridField<CellActor*>(f.Size());
    fieldQueue.sum = &countAnimation;
    if (pictures)
        pictures->Begin(f);
    f.ForEach([&](Point at, const Chip& chip, const Cell& cell) {
        if (!cell.IsHole) {
            auto& actor = allCells.emplace_back(timeline);
            actor.Position = at;
            actor.queue.sum = &countAnimation;
            cells[at] = &actor;
            if (pictures)
                pictures->CellAdded(actor);
        }
        if (auto* actor = AddChipToField(at, chip.Base(), at); actor && chip.HasBarrier() && pictures)
            pictures->BarrierAdded(*actor, chip.Barrier);
    });
}

void FieldActors::StopAllAnimations() {
    fieldQueue.Stop();
    for (auto* c : chips)
        if (c)
            c->queue.Stop();
    for (auto* c : cells)
        if (c)
            c->queue.Stop();
}

// ---- The slots: a chip in motion stands in none, until it lands ----

ChipActor& FieldActors::Take(Point p, const char* message) {
    auto* actor = ChipAt(p);
    Require(actor, message, {p});
    return *actor;
}

ChipActor& FieldActors::TakeAway(Point p, const char* message) {
    auto& actor = Take(p, message);
    chips[p] = nullptr;
    return actor;
}

ChipActor* FieldActors::AddChipToField(Point p, BaseChip chip, Point at) {
    if (chip.type == ChipType::None)
        return nullptr;
    ChipActor* actor;
    if (freeChips.empty())
        actor = &allChips.emplace_back(timeline);
    else {
        actor = freeChips.back();
        freeChips.pop_back();
    }
    actor->Position = p;
    actor->chip = chip;
    actor->active = true;
    actor->queue.sum = &countAnimation;
    chips[p] = actor;
    if (pictures) {
        pictures->ChipAdded(*actor, at);
        ShowCount(*actor, p);
    }
    return actor;
}

void FieldActors::ShowCount(ChipActor& actor, Point p) {
    if (!pictures)
        return;
    auto& chip = field->Chips[p];
    if (actor.chip.bonusType == ChipBonusType::MoveTrigger)
        pictures->MoveTimer(actor, chip.MoveTimer);
    if (actor.chip.bonusType == ChipBonusType::Bottle && chip.ColorBottle)
        pictures->ColorBottle(actor, chip.ColorBottle->NormalValue());
}

void FieldActors::Return(ChipActor& actor) {
    actor.queue.Drop();
    if (pictures)
        pictures->ChipRemoved(actor);
    actor.picture = nullptr;
    freeChips.push_back(&actor);
}

// ---- Making animations ----

Animation& FieldActors::Begin(AbstractAnimationQueue& queue, Act act, const Duration& time, Point from, Point to) {
    auto& a = queue.Make();
    a.time = time;
    auto& s = a.shown;
    s.act = act;
    s.chipActor = nullptr;
    s.cellActor = nullptr;
    s.from = s.between = from;
    s.to = to;
    return a;
}

AnimationEvents& FieldActors::OfChip(
    ChipActor& actor, Act act, const Duration& time, Point from, Point to, Push push, int clearsQueueAt) {
    auto& a = Begin(actor.queue, act, time, from, to);
    a.shown.chipActor = &actor;
    a.shown.chip = actor.chip;
    actor.queue.Start(a, push, clearsQueueAt);
    return a.events;
}

AnimationEvents& FieldActors::Remove(
    ChipActor& actor, Act act, const Duration& time, Point from, Point to, Push push, int clearsQueueAt) {
    return OfChip(actor, act, time, from, to, push, clearsQueueAt).AfterAll([this, &actor] { Return(actor); });
}

CellActor& FieldActors::CellActorAt(Point p, const char* message) {
    auto* actor = CellAt(p);
    // All cells of a road are asked to move in one step and take their new places in the next.
    if (!actor)
        for (auto& c : allCells)
            if (c.Position == p)
                actor = &c;
    Require(actor, message, {p});
    return *actor;
}

AnimationEvents& FieldActors::OfCell(Point p, Act act, const Duration& time, const Cell* cell, Push push) {
    auto& actor = CellActorAt(p);
    auto& a = Begin(actor.queue, act, time, p, p);
    a.shown.cellActor = &actor;
    if (cell)
        a.shown.cell = *cell;
    actor.queue.Start(a, push);
    return a.events;
}

Animation& FieldActors::OfField(Act act, const Duration& time, Point from, Point to) {
    return Begin(fieldQueue, act, time, from, to);
}

AnimationEvents& FieldActors::Start(Animation& a, Push push) {
    fieldQueue.Start(a, push);
    return a.events;
}

// ---- What moves leaves its slot and lands in another ----

AnimationEvents& FieldActors::Carry(Point from, Point to, Act act, const Duration& time) {
    // All chips of a road or line are asked for one after another, and start together: none lands before the last has
    // left.
    auto& actor = TakeAway(from, "Move on road: empty chip at position {0}");
    return OfChip(actor, act, time, from, to, Push::Add).OnStart([this, &actor, to] { Land(actor, to); });
}

AnimationEvents& FieldActors::CarryCell(Point from, Point to, Act act, const Duration& time) {
    auto& actor = CellActorAt(from, "Cant find cell at position {0}");
    cells[from] = nullptr;
    auto& a = Begin(actor.queue, act, time, from, to);
    a.shown.cellActor = &actor;
    actor.queue.Start(a, Push::Add);
    actor.Position = to;
    return a.events.OnStart([this, &actor, to] { cells[to] = &actor; });
}

}
