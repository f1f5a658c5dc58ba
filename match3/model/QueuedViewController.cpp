#include "match3/model/QueuedViewController.h"
#include "match3/model/Field.h"
#include "match3/model/Require.h"

namespace Bramblewick::Match3 {

using Pushed = AbstractAnimationQueue::Push;

// How many cells away a match still shakes and an explosion still pushes the chips.
static constexpr int shakeReach = 2, waveReach = 3;

QueuedViewController::QueuedViewController(Timeline& t, const AnimationDurationSettings& d)
    : timeline(t), durations(d), fieldQueue(t) {}
QueuedViewController::~QueuedViewController() { timeline.watcher = nullptr; }

void QueuedViewController::Initialize(const Field& f, FieldPictures* p) {
    field = &f;
    timeline.watcher = pictures = p;
    chips = GridField<ChipActor*>(f.Size());
    cells = GridField<CellActor*>(f.Size());
    fieldQueue.sum = &countAnimation;
    if (pictures)
        pictures->Begin(f);
    f.ForEach([&](Point at, const Chip& chip, const Cell& cell) {
        if (!cell.IsHole) {
            auto& actor = *allCells.emplace_back(std::make_unique<CellActor>(timeline));
            actor.Position = at;
            actor.queue.sum = &countAnimation;
            cells[at] = &actor;
            if (pictures)
                pictures->CellAdded(actor);
        }
        if (auto* actor = AddChipToField(at, chip.Base(), at); actor && chip.HasBarrier() && pictures)
            pictures->BarrierAdded(*actor, chip.Barrier);
    });
    for (auto& h : f.HiddenObjects)
        hidden.push_back(h.settings.leftTopAngle);
    SwapDenied = false;
}

void QueuedViewController::StopAllAnimations() {
    fieldQueue.Stop();
    for (auto* c : chips)
        if (c)
            c->queue.Stop();
    for (auto* c : cells)
        if (c)
            c->queue.Stop();
}

// ---- The slots: a chip in motion stands in none, until it lands ----

ChipActor& QueuedViewController::Take(Point p, const char* message) {
    auto* actor = ChipAt(p);
    Require(actor, message, {p});
    return *actor;
}

ChipActor& QueuedViewController::TakeAway(Point p, const char* message) {
    auto& actor = Take(p, message);
    chips[p] = nullptr;
    return actor;
}

ChipActor* QueuedViewController::AddChipToField(Point p, BaseChip chip, Point at) {
    if (chip.type == ChipType::None)
        return nullptr;
    ChipActor* actor;
    if (freeChips.empty())
        actor = allChips.emplace_back(std::make_unique<ChipActor>(timeline)).get();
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

void QueuedViewController::ShowCount(ChipActor& actor, Point p) {
    if (!pictures)
        return;
    auto& chip = field->Chips[p];
    if (actor.chip.bonusType == ChipBonusType::MoveTrigger)
        pictures->MoveTimer(actor, chip.MoveTimer);
    if (actor.chip.bonusType == ChipBonusType::Bottle && chip.ColorBottle)
        pictures->ColorBottle(actor, chip.ColorBottle->NormalValue());
}

void QueuedViewController::Return(ChipActor& actor) {
    actor.queue.Drop();
    if (pictures)
        pictures->ChipRemoved(actor);
    actor.picture = nullptr;
    freeChips.push_back(&actor);
}

// ---- Making animations ----

Animation& QueuedViewController::Begin(
    AbstractAnimationQueue& queue, Act act, const Duration& time, Point from, Point to) {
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

AnimationEvents& QueuedViewController::OfChip(
    ChipActor& actor, Act act, const Duration& time, Point from, Point to, Pushed push, int clearsQueueAt) {
    auto& a = Begin(actor.queue, act, time, from, to);
    a.shown.chipActor = &actor;
    a.shown.chip = actor.chip;
    actor.queue.Start(a, push, clearsQueueAt);
    return a.events;
}

AnimationEvents& QueuedViewController::Remove(
    ChipActor& actor, Act act, const Duration& time, Point from, Point to, Pushed push, int clearsQueueAt) {
    return OfChip(actor, act, time, from, to, push, clearsQueueAt).AfterAll([this, &actor] { Return(actor); });
}

CellActor& QueuedViewController::CellActorAt(Point p, const char* message) {
    auto* actor = CellAt(p);
    // All cells of a road are asked to move in one step and take their new places in the next.
    if (!actor)
        for (auto& c : allCells)
            if (c->Position == p)
                actor = c.get();
    Require(actor, message, {p});
    return *actor;
}

AnimationEvents& QueuedViewController::OfCell(Point p, Act act, const Duration& time, const Cell* cell, Pushed push) {
    auto& actor = CellActorAt(p);
    auto& a = Begin(actor.queue, act, time, p, p);
    a.shown.cellActor = &actor;
    if (cell)
        a.shown.cell = *cell;
    actor.queue.Start(a, push);
    return a.events;
}

Animation& QueuedViewController::OfField(Act act, const Duration& time, Point from, Point to) {
    return Begin(fieldQueue, act, time, from, to);
}

AnimationEvents& QueuedViewController::Push(Animation& a, Pushed push) {
    fieldQueue.Start(a, push);
    return a.events;
}

// ---- Chips come ----

void QueuedViewController::CreateChip(Point p, BaseChip chip) {
    Require(!ChipAt(p), "Chip View at {0} is not null", {p});
    AddChipToField(p, chip, p);
}

void QueuedViewController::CreateChipForcely(Point p, BaseChip chip) {
    if (ChipAt(p))
        DismissChip(p, {});
    AddChipToField(p, chip, p);
}

void QueuedViewController::SetChipActive(Point p, bool active) {
    if (auto* actor = ChipAt(p)) {
        actor->active = active;
        if (pictures)
            pictures->ChipActive(*actor);
    }
}

AnimationEvents& QueuedViewController::Spawn(Point from, Point to, BaseChip chip) {
    Require(!ChipAt(to), "Spawn: chip view at position {0} is not null", {to});
    auto* actor = AddChipToField(to, chip, from);
    Require(actor, "Spawn: there is no chip for {0}", {to});
    return OfChip(*actor, Act::FallCycle, durations.chips.fallOneCell, from, to, Pushed::AddInstantly);
}

AnimationEvents& QueuedViewController::UpdateChip(Point p, BaseChip chip, AddDelays delays) {
    auto& actor = Take(p, "Update Chip: chip view at position {0} is null");
    auto& events = OfChip(actor, Act::UpdateChip, delays(durations.chips.updateChip), p, p, Pushed::Add);
    return events.OnStart([&actor, chip] { actor.chip = chip; });
}

AnimationEvents& QueuedViewController::CreatePassiveBooster(Point p, BaseChip chip, AddDelays delays) {
    auto& actor = Take(p, "Create Passive Bonus = chip at {0} is null");
    auto& events =
        OfChip(actor, Act::CreatePassiveBooster, delays(durations.chips.updateChip), p, p, Pushed::PushNotCount);
    return events.OnStart([&actor, chip] { actor.chip = chip; });
}

void QueuedViewController::AddBarrierToChip(Point p, const Barrier& barrier) {
    auto& actor = Take(p, "Add Barrier To Chip: View at {0} is null");
    if (pictures)
        pictures->BarrierAdded(actor, barrier);
}

void QueuedViewController::UpdateMoveTimer(Point p, int moves) {
    // One that is falling shows it when it lands.
    if (auto* actor = ChipAt(p); actor && pictures)
        pictures->MoveTimer(*actor, moves);
}

void QueuedViewController::FillColorBottle(Point p, float level) {
    if (auto* actor = ChipAt(p); actor && pictures)
        pictures->ColorBottle(*actor, level);
}

void QueuedViewController::MockChipSprites(ChipType type, ChipBonusType bonus, const char* key) {
    if (pictures)
        pictures->MockChipSprites({type, bonus}, key);
}

// ---- Chips move ----

AnimationEvents& QueuedViewController::Swap(Point from, Point to, AddDelays delays, bool targetIsEmpty) {
    HideHint();
    auto time = delays(durations.chips.swap);
    auto& a = TakeAway(from, "Swap From: Can't find chip view at position {0}");
    auto& moving =
        OfChip(a, Act::SwapForeground, time, from, to, Pushed::Add).OnFinish([this, &a, to] { Land(a, to); });
    if (targetIsEmpty)
        return moving;
    auto& b = TakeAway(to, "Swap To: Can't find chip view at position {0}");
    return SynchronizedEvents(moving,
        OfChip(b, Act::SwapBackground, time, to, from, Pushed::Add).OnFinish([this, &b, from] { Land(b, from); }));
}

AnimationEvents& QueuedViewController::WrongSwap(Point from, Point to, AddDelays delays, bool targetIsEmpty) {
    auto time = delays(durations.chips.swap);
    auto thereAndBack = [&](Point at, Point other, Act there, Act back, const char* message) -> AnimationEvents& {
        auto& actor = Take(at, message);
        return EventsSequence(
            OfChip(actor, there, time, at, other, Pushed::Add), [this, &actor, at, other, back]() -> AnimationEvents& {
                return OfChip(actor, back, durations.chips.swap, other, at, Pushed::Add);
            });
    };
    auto& moving = thereAndBack(
        from, to, Act::SwapForeground, Act::SwapBackground, "Swap From: Can't find chip view at position {0}");
    if (targetIsEmpty)
        return moving;
    return SynchronizedEvents(moving,
        thereAndBack(
            to, from, Act::SwapBackground, Act::SwapForeground, "Swap To: Can't find chip view at position {0}"));
}

AnimationEvents& QueuedViewController::Fall(Point from, Point to) {
    auto& actor = TakeAway(from, "Fall: Chip at position {0} is null.");
    return OfChip(actor, Act::FallCycle, durations.chips.fallOneCell, from, to, Pushed::AddInstantly)
        .OnFinish([this, &actor, to] { Land(actor, to); });
}

AnimationEvents& QueuedViewController::FallFinished(Point p) {
    return OfChip(Take(p, "Fall finishing: Chip at position {0} is null."), Act::FallFinish,
        durations.chips.fallFinishing, p, p, Pushed::Add);
}

AnimationEvents& QueuedViewController::TeleportChip(Point from, Point to) {
    auto& actor = TakeAway(from, "Teleport chip: Chip at position {0} is null.");
    return OfChip(actor, Act::Teleport, durations.chips.fallThroughTeleport, from, to, Pushed::Add)
        .OnIteration(0, [this, &actor, to] { Land(actor, to); });
}

AnimationEvents& QueuedViewController::Carry(Point from, Point to, Act act, const Duration& time) {
    // All chips of a road or line are asked for one after another, and start together: none lands before the last has
    // left.
    auto& actor = TakeAway(from, "Move on road: empty chip at position {0}");
    return OfChip(actor, act, time, from, to, Pushed::Add).OnStart([this, &actor, to] { Land(actor, to); });
}
AnimationEvents& QueuedViewController::MoveChipOnRoad(Point from, Point to) {
    return Carry(from, to, Act::MoveOnRoad, durations.chips.moveOnRoad);
}
AnimationEvents& QueuedViewController::MoveChipTornEdge(Point from, Point to) {
    return Carry(from, to, Act::MoveTornEdge, durations.chips.moveTornEdge);
}

AnimationEvents& QueuedViewController::Shuffle(Point from, Point to) {
    auto &a = Take(from, "Shuffle: Can't find chip at position {0}"),
         &b = Take(to, "Shuffle: Can't find chip at position {0}");
    chips[from] = chips[to] = nullptr;
    return SynchronizedEvents(
        OfChip(a, Act::Shuffle, durations.chips.shuffle, from, to, Pushed::Add).OnFinish([this, &a, to] {
            Land(a, to);
        }),
        OfChip(b, Act::Shuffle, durations.chips.shuffle, to, from, Pushed::Add).OnFinish([this, &b, from] {
            Land(b, from);
        }));
}

AnimationEvents& QueuedViewController::Shuffle(Point p) {
    return OfChip(
        Take(p, "Shuffle: Can't find chip at position {0}"), Act::Shuffle, durations.chips.shuffle, p, p, Pushed::Add);
}

AnimationEvents& QueuedViewController::MoveChip(BaseChip chip, Point from, Point to, AddDelays delays) {
    auto& a = OfField(Act::MoveChip, delays(durations.field.moveChip), from, to);
    a.shown.chip = chip;
    return Push(a);
}

AnimationEvents& QueuedViewController::JumpOutField(BaseChip chip, Point from, AddDelays delays) {
    auto& a = OfField(Act::JumpOutField, delays(durations.chips.jumpOutFromField), from, from);
    a.shown.chip = chip;
    return Push(a);
}

// ---- Chips go ----

AnimationEvents& QueuedViewController::DismissChip(Point p, AddDelays delays) {
    return Remove(TakeAway(p, "Dismiss: can't find chip view at position {0}"), Act::Dismiss,
        delays(durations.chips.dismiss), p, p, Pushed::PushThrough, 2);
}
AnimationEvents& QueuedViewController::DismissChipSilently(Point p, AddDelays delays) {
    return Remove(TakeAway(p, "Dismiss Silently: can't find chip view at position {0}"), Act::DismissSilently,
        delays(durations.chips.dismiss), p, p, Pushed::PushThrough, 0);
}
AnimationEvents& QueuedViewController::DismissGoalChip(Point p, AddDelays delays) {
    return Remove(TakeAway(p, "Dismiss Goal: can't find chip view at position {0}"), Act::DismissGoal,
        delays(durations.chips.dismissGoal), p, p, Pushed::PushThrough, 1);
}
AnimationEvents& QueuedViewController::PutTogether(Point from, Point to, AddDelays delays) {
    return Remove(TakeAway(from, "Put Together: chip view at position {0} is null"), Act::PutTogether,
        delays(durations.chips.putTogether), from, to, Pushed::Add, 1);
}
AnimationEvents& QueuedViewController::DropIntoSpot(Point from, Point spot) {
    return Remove(TakeAway(from, "Drop Into Spot: Can't find chip view at position {0}"), Act::DropIntoSpot,
        durations.chips.fallOneCell, from, spot, Pushed::Add, -1);
}

// ---- Chips react ----

AnimationEvents& QueuedViewController::BreakBarrier(Point p, const Barrier& barrier, AddDelays delays) {
    auto& actor = Take(p, "Break Barrier: View at {0} is null");
    auto& a = Begin(actor.queue, Act::BreakBarrier, delays(durations.chips.dismiss), p, p);
    a.shown.chipActor = &actor;
    a.shown.number = barrier.Value();
    actor.queue.Start(a, Pushed::Add);
    return a.events;
}
AnimationEvents& QueuedViewController::AffectBySeeker(Point p, AddDelays delays) {
    return OfChip(Take(p, "SeekerTarget: can't find chip view at position {0}"), Act::SeekerTarget,
        delays(durations.chips.dismiss), p, p, Pushed::PushThrough, 2);
}
AnimationEvents& QueuedViewController::AffectByColorBomb(Point p, AddDelays delays) {
    return OfChip(Take(p, "Dismiss By ColorBomb: can't find chip view at position {0}"), Act::AffectByColorBomb,
        delays(Duration{0, {0.01f}, 0}), p, p, Pushed::PushThrough);
}
AnimationEvents& QueuedViewController::ActivateColorBomb(Point p, AddDelays delays) {
    return OfChip(Take(p, "Activate color bomb at position {0}: has no view"), Act::ActivateColorBomb,
        delays(durations.chips.dismiss), p, p, Pushed::PushThrough);
}
AnimationEvents& QueuedViewController::NegativeReaction(Point p, AddDelays delays) {
    return OfChip(Take(p, "NegativeReaction: can't find chip view at position {0}"), Act::NegativeReaction,
        delays(durations.chips.negativeReaction), p, p, Pushed::PushThrough);
}
void QueuedViewController::ChipShaking(Point p) {
    auto& actor = Take(p, "Chip Shake: no chip view on {0}");
    if (pictures)
        pictures->ChipShaking(actor);
}
void QueuedViewController::ChipHinting(Point p) {
    auto& actor = Take(p, "Chip Hinting: no chip view on {0}");
    if (pictures)
        pictures->ChipHinting(actor);
}

void QueuedViewController::Shake(const Point* points, int count) {
    auto& a = OfField(Act::RadialShake, durations.chips.radialShake, points[0], points[count - 1]);
    a.shown.points.assign(points, points + count);
    a.shown.number = shakeReach;
    Push(a);
}

void QueuedViewController::ExplosionWave(Point from, AddDelays delays) {
    // One animation for the whole ring of chips: it lasts until the wave has passed the farthest.
    auto& a = OfField(Act::ExplosionWave,
        delays(durations.AddExplosionTime(durations.chips.explosionWave, 1, waveReach - 1)), from, from);
    a.shown.number = waveReach;
    Push(a);
}

// ---- Cells ----

void QueuedViewController::LightOut(Point p) {
    OfCell(p, Act::LightOut, durations.cells.lightOut, nullptr, Pushed::Add);
}
AnimationEvents& QueuedViewController::CellBreakCrashTile(Point p, const Cell& cell, AddDelays delays) {
    return OfCell(p, Act::CrashTile, delays(durations.cells.breakCrashTile), &cell, Pushed::PushThrough);
}
AnimationEvents& QueuedViewController::CellBreakBlocker(Point p, const Cell& cell, AddDelays delays) {
    return OfCell(p, Act::HitBlocker, delays(durations.cells.breakBlocker), &cell, Pushed::PushThrough);
}
AnimationEvents& QueuedViewController::RestoreBlocker(Point p, const Cell& cell, AddDelays delays) {
    return OfCell(p, Act::RestoreBlocker, delays(durations.cells.breakBlocker), &cell, Pushed::PushThrough);
}
AnimationEvents& QueuedViewController::CellHitContainer(Point p, const Cell& cell, AddDelays delays) {
    return OfCell(p, Act::HitBarrel, delays(durations.cells.updateContainer), &cell, Pushed::PushThrough);
}
AnimationEvents& QueuedViewController::SpawnBlocker(
    Point p, const Cell& cell, AddDelays delays, bool showSpawnAnim, bool removeChip) {
    if (removeChip && ChipAt(p))
        DismissChipSilently(p, delays);
    auto& actor = CellActorAt(p);
    auto& a = Begin(actor.queue, Act::BlockerSpawn, delays(durations.cells.blockerSpawn), p, p);
    a.shown.cellActor = &actor;
    a.shown.cell = cell;
    a.shown.number = showSpawnAnim;
    actor.queue.Start(a, Pushed::Add);
    return a.events;
}
AnimationEvents& QueuedViewController::CarryCell(Point from, Point to, Act act, const Duration& time) {
    auto& actor = CellActorAt(from, "Cant find cell at position {0}");
    cells[from] = nullptr;
    auto& a = Begin(actor.queue, act, time, from, to);
    a.shown.cellActor = &actor;
    actor.queue.Start(a, Pushed::Add);
    actor.Position = to;
    return a.events.OnStart([this, &actor, to] { cells[to] = &actor; });
}
AnimationEvents& QueuedViewController::MoveLilyOnRoad(Point from, Point to) {
    return CarryCell(from, to, Act::MoveLily, durations.chips.moveOnRoad);
}
AnimationEvents& QueuedViewController::MoveLilyTornEdge(Point from, Point to) {
    return CarryCell(from, to, Act::MoveLilyTornEdge, durations.chips.moveTornEdge);
}
AnimationEvents& QueuedViewController::FallChipOnLily(Point p) {
    return OfCell(p, Act::FallChipOnLily, durations.cells.fallChipOnLily, nullptr, Pushed::PushThrough);
}
AnimationEvents& QueuedViewController::HitObstacle(const Obstacle& obstacle, AddDelays delays) {
    auto& a = OfField(Act::HitObstacle, delays(durations.field.obstacleHit), obstacle.Begin(), obstacle.End());
    a.shown.obstacle = obstacle;
    return Push(a, Pushed::PushNotCount);
}

// ---- Bonuses and explosions ----

AnimationEvents& QueuedViewController::OfFieldWith(Act act, const Duration& time, Point from, Point to, BaseChip chip) {
    auto& a = OfField(act, time, from, to);
    a.shown.chip = chip;
    return Push(a);
}
AnimationEvents& QueuedViewController::ActivateHorizontalBonus(Point p, BaseChip bonus, AddDelays delays) {
    return OfFieldWith(Act::Horizontal, delays(durations.field.lineBonus), p, p, bonus);
}
AnimationEvents& QueuedViewController::ActivateVerticalBonus(Point p, ChipType type, AddDelays delays) {
    return OfFieldWith(Act::Vertical, delays(durations.field.lineBonus), p, p, {type, ChipBonusType::Vertical});
}
AnimationEvents& QueuedViewController::ActivateAOEStage1(Point p, ChipType type, AddDelays delays) {
    ExplosionWave(p, delays);
    return OfFieldWith(
        Act::AOEStage1Explosion, delays(durations.field.bombBonus), p, p, {type, ChipBonusType::AOEStage1});
}
AnimationEvents& QueuedViewController::ActivateAOEStage2(Point p, ChipType type, AddDelays delays) {
    auto& events = OfFieldWith(
        Act::AOEStage2Explosion, delays(durations.field.bombActivatedBonus), p, p, {type, ChipBonusType::AOEStage2});
    ExplosionWave(p, delays);
    return events;
}
AnimationEvents& QueuedViewController::ActivateAOECombo(Point p, ChipType type, AddDelays delays) {
    ExplosionWave(p, delays);
    return OfFieldWith(Act::AOEStage2Explosion, delays(durations.field.bombActivatedBonus), p, p,
        {type, ChipBonusType::AOEComboStage2});
}
AnimationEvents& QueuedViewController::ActivateDoubleAOE(Point p, ChipType type, AddDelays delays) {
    ExplosionWave(p, delays);
    return ActivateAOECombo(p, type, delays);
}
AnimationEvents& QueuedViewController::CombinationAOEAndLine(Point start, BaseChip bomb, AddDelays delays) {
    if (bomb.bonusType != ChipBonusType::AOEStage1)
        Fail("Chip must be an aoe bonus, target chip: " + bomb.ToString());
    return OfFieldWith(Act::CombinationAOEAndLine, delays(durations.field.combinationBombAndLine), start, start, bomb);
}
AnimationEvents& QueuedViewController::CombinationColorBombAndColorBomb(
    Point explosion, Point combination, AddDelays delays) {
    return OfFieldWith(Act::CombinationColorBombAndColorBomb, delays(durations.field.combinationColorBombs), explosion,
        combination, {});
}
AnimationEvents& QueuedViewController::CreateCombination(
    Point from, BaseChip fromChip, Point to, BaseChip toChip, AddDelays delays) {
    auto& a = OfField(Act::CreateCombination, delays(durations.field.createCombination), from, to);
    a.shown.chip = fromChip;
    a.shown.other = toChip;
    return Push(a);
}
AnimationEvents& QueuedViewController::LetColorBombTentacle(Point from, Point to, AddDelays delays) {
    return LetColorBombTentacle(from, from, to, delays);
}
AnimationEvents& QueuedViewController::LetColorBombTentacle(Point one, Point two, Point to, AddDelays delays) {
    auto& a = OfField(Act::ColorBombTrail, delays(durations.field.colorBombTentacle), one, to);
    a.shown.between = two;
    return Push(a);
}
AnimationEvents& QueuedViewController::ColorBombSplash(Point one, Point two, float seconds, AddDelays delays) {
    auto& a = OfField(Act::ColorBombSplash, delays(Duration{0, {seconds}, 0}), one, one);
    a.shown.between = two;
    return Push(a);
}
AnimationEvents& QueuedViewController::ActivateSeeker(BaseChip chip, Point from, Point to, AddDelays delays) {
    return ActivateSeekerCombo(chip, from, from, to, delays);
}
AnimationEvents& QueuedViewController::ActivateSeekerCombo(
    BaseChip combo, Point seeker, Point combination, Point target, AddDelays delays) {
    auto& a = OfField(Act::Seeker, delays(durations.field.seeker), seeker, target);
    a.shown.between = combination;
    a.shown.chip = combo;
    return Push(a);
}
AnimationEvents& QueuedViewController::SeekerCross(AddDelays delays, const std::vector<Point>& points) {
    auto& a = OfField(Act::SeekerCross, delays(durations.field.seekerCross), points.empty() ? Point{} : points[0], {});
    a.shown.points = points;
    return Push(a);
}
void QueuedViewController::BoxWithSeekersExplosion(Point p, ChipType type, AddDelays delays) {
    OfFieldWith(
        Act::BoxWithSeekers, delays(durations.field.boxWithSeekers), p, p, {type, ChipBonusType::BoxWithSeekers});
}
AnimationEvents& QueuedViewController::TriggeredExplosion(Point p) {
    return Push(OfField(Act::TriggeredExplosion, durations.field.triggeredExplosion, p, p), Pushed::AddInstantly);
}

// ---- Flights ----

AnimationEvents& QueuedViewController::Flight(Act act, const Duration& time, Point from, Point between, BaseChip chip,
    Resource resource, int spot, Engine::Vec3 location) {
    auto& a = OfField(act, time, from, from);
    a.shown.between = between;
    a.shown.chip = chip;
    a.shown.resource = resource;
    a.shown.number = spot;
    a.shown.location = location;
    return Push(a, act == Act::CollectMovesChip ? Pushed::PushNotCount : Pushed::PushThrough);
}
AnimationEvents& QueuedViewController::AnimateChipGoalCollected(
    Point p, BaseChip chip, const GoalViewData& data, AddDelays delays) {
    return Flight(Act::GoalChipCollected, delays(durations.goals.chipCollected), p, p, chip, data.Resource, data.Spot,
        data.Location);
}
AnimationEvents& QueuedViewController::AnimateChipGoalCollectedBetween(
    Point one, Point two, BaseChip chip, int spot, AddDelays delays) {
    return Flight(Act::GoalChipCollected, delays(durations.goals.chipCollected), one, two, chip, Resource::Nothing,
        spot, {0, 0, 0});
}
AnimationEvents& QueuedViewController::AnimateDropItemCollected(
    Point p, Resource resource, int spot, AddDelays delays) {
    return Flight(
        Act::DropItemCollected, delays(durations.goals.dropItemCollected), p, p, {}, resource, spot, {0, 0, 0});
}
AnimationEvents& QueuedViewController::AnimateExtraResourceCollected(
    Point p, Resource resource, int spot, AddDelays delays) {
    return Flight(Act::ExtraResourceCollected, delays(durations.goals.extraResourceCollected), p, p, {}, resource, spot,
        {0, 0, 0});
}
AnimationEvents& QueuedViewController::CollectHiddenObject(
    const HiddenObjectSettings& object, Resource resource, int spot, AddDelays delays) {
    auto corner = object.leftTopAngle;
    Require(std::find(hidden.begin(), hidden.end(), corner) != hidden.end(), "Can't find hidden object {0}", {corner});
    auto& a = OfField(Act::HiddenObjectCollected, delays(durations.goals.hiddenObjectCollected), corner, corner);
    a.shown.hiddenObject = object;
    a.shown.resource = resource;
    a.shown.number = spot;
    return Push(a).OnStart([this, corner] { std::erase(hidden, corner); });
}
AnimationEvents& QueuedViewController::AnimateMovesChipCollected(Point p, ChipType type, AddDelays delays) {
    return Flight(Act::CollectMovesChip, delays(durations.goals.movesChipCollected), p, p, {type, ChipBonusType::None},
        Resource::Nothing, -1, {0, 0, 0});
}
AnimationEvents& QueuedViewController::AnimateCoinCollected(Point p, AddDelays delays) {
    return Flight(
        Act::CoinCollected, delays(durations.goals.chipCollected), p, p, {}, Resource::Nothing, -1, {0, 0, 0});
}
AnimationEvents& QueuedViewController::CoinTrail(Point to, AddDelays delays) {
    return CoinTrail(Point::Default, to, delays);
}
AnimationEvents& QueuedViewController::CoinTrail(Point from, Point to, AddDelays delays) {
    return Push(OfField(Act::CoinTrail, delays(durations.field.coinTrail), from, to), Pushed::PushNotCount);
}
AnimationEvents& QueuedViewController::SurpriseBoxSpawn(Point from, Point to, AddDelays delays) {
    return Push(
        OfField(Act::SurpriseBoxSpawn, delays(durations.field.surpriseBoxSpawn), from, to), Pushed::PushNotCount);
}

// ---- The whole field ----

AnimationEvents& QueuedViewController::ShowWindBlow(Point begin, Point end) {
    return Push(OfField(Act::WindBlow, durations.field.windBlow, begin, end), Pushed::AddInstantly);
}
AnimationEvents& QueuedViewController::SpawnFXOnField(Point p, const char* poolKey, AddDelays delays) {
    auto& a = OfField(Act::SpawnFXOnField, delays(Duration{0, {1}, 0}), p, p);
    a.shown.key = poolKey;
    return Push(a, Pushed::PushNotCount);
}
AnimationEvents& QueuedViewController::FinalCascadeExplosion(Point center, AddDelays delays) {
    return Push(OfField(Act::FinalCascadeExplosion, delays(durations.field.finalCascadeExplosion), center, center),
        Pushed::PushNotCount);
}
AnimationEvents& QueuedViewController::LevelComplete(AddDelays delays) {
    return Push(OfField(Act::LevelComplete, delays(durations.field.levelCompleteMessage), {}, {}));
}
void QueuedViewController::SetShowingGravityState(bool show) {
    if (pictures)
        pictures->SetShowingGravityState(show);
}
void QueuedViewController::CascadeFinished(const MatchLine& move, bool shouldOutline) {
    if (pictures)
        pictures->CascadeFinished(move, shouldOutline);
}
void QueuedViewController::HideHint() {
    if (pictures)
        pictures->HideHint();
}
void QueuedViewController::OnFinalCascadeLaunch() { HideHint(); }
void QueuedViewController::HideField(std::function<void()> onComplete) {
    if (pictures)
        pictures->HideField(std::move(onComplete));
    else
        onComplete();
}

// ---- Boosters and animals ----

AnimationEvents& QueuedViewController::ShovelDeleteChip(Point p) {
    HideHint();
    return Push(OfField(Act::ShovelDeleteChip, durations.boosters.shovelDeleteChip, p, p));
}
AnimationEvents& QueuedViewController::PigExplosion(Point center) {
    return Push(OfField(Act::PigExplosion, durations.PigExplosionBooster, center, center));
}
AnimationEvents& QueuedViewController::CowExplosion() {
    return Push(OfField(Act::CowExplosion, durations.CowExplosionBooster, {}, {}));
}
AnimationEvents& QueuedViewController::SheepSeeker() {
    return Push(OfField(Act::SheepSeeker, durations.SheepSeekerBooster, {}, {}));
}
AnimationEvents& QueuedViewController::ChickenMoves() {
    return Push(OfField(Act::ChickenMoves, durations.ChickenMovesBooster, {}, {}));
}
AnimationEvents& QueuedViewController::HorsePresent() {
    return Push(OfField(Act::HorsePresent, durations.HorsePresentBooster, {}, {}));
}

// ---- The timings ----

void AnimationDurationSettings::Check() const {
    std::string faults;
    auto has = [&](const char* name, const Duration& d, int steps) {
        if (d.Durations.size() != steps)
            faults += std::string(name) + ": " + std::to_string(d.Durations.size()) + " steps, but its animation has " +
                std::to_string(steps) + "\n";
    };
    has("chips.swap", chips.swap, 2);
    has("chips.dismiss", chips.dismiss, 2);
    has("chips.fallThroughTeleport", chips.fallThroughTeleport, 2);
    has("chips.shuffle", chips.shuffle, 3);
    has("chips.moveTornEdge", chips.moveTornEdge, 3);
    has("chips.putTogether", chips.putTogether, 1);
    has("chips.dismissGoal", chips.dismissGoal, 1);
    has("chips.fallFinishing", chips.fallFinishing, 1);
    has("chips.jumpOutFromField", chips.jumpOutFromField, 1);
    has("chips.negativeReaction", chips.negativeReaction, 1);
    has("chips.updateChip", chips.updateChip, 1);
    has("cells.breakCrashTile", cells.breakCrashTile, 2);
    has("cells.breakBlocker", cells.breakBlocker, 2);
    has("cells.updateContainer", cells.updateContainer, 1);
    has("cells.fallChipOnLily", cells.fallChipOnLily, 1);
    has("cells.blockerSpawn", cells.blockerSpawn, 1);
    has("field.moveChip", field.moveChip, 3);
    has("field.createCombination", field.createCombination, 3);
    has("field.totalGravity", field.totalGravity, 1);
    has("field.lineBonus", field.lineBonus, 1);
    has("field.seeker", field.seeker, 4);
    has("field.boxWithSeekers", field.boxWithSeekers, 1);
    has("field.colorBombTentacle", field.colorBombTentacle, 6);
    has("field.combinationBombAndLine", field.combinationBombAndLine, 5);
    has("field.combinationColorBombs", field.combinationColorBombs, 3);
    has("field.finalCascadeExplosion", field.finalCascadeExplosion, 1);
    has("field.coinTrail", field.coinTrail, 2);
    has("field.levelCompleteMessage", field.levelCompleteMessage, 1);
    has("field.obstacleHit", field.obstacleHit, 1);
    has("field.triggeredExplosion", field.triggeredExplosion, 1);
    has("field.windBlow", field.windBlow, 1);
    has("field.surpriseBoxSpawn", field.surpriseBoxSpawn, 2);
    has("field.seekerCross", field.seekerCross, 1);
    has("goals.chipCollected", goals.chipCollected, 1);
    has("goals.hiddenObjectCollected", goals.hiddenObjectCollected, 5);
    has("goals.dropItemCollected", goals.dropItemCollected, 3);
    has("goals.movesChipCollected", goals.movesChipCollected, 2);
    has("goals.extraResourceCollected", goals.extraResourceCollected, 3);
    has("boosters.shovelDeleteChip", boosters.shovelDeleteChip, 2);
    has("PigExplosionBooster", PigExplosionBooster, 3);
    has("SheepSeekerBooster", SheepSeekerBooster, 1);
    has("ChickenMovesBooster", ChickenMovesBooster, 3);
    has("HorsePresentBooster", HorsePresentBooster, 1);
    has("CowExplosionBooster", CowExplosionBooster, 2);
    if (chips.fallOneCell.Total() <= 0)
        faults += "chips.fallOneCell: a fall must take some time\n";
    if (!faults.empty())
        throw std::runtime_error("animation durations:\n" + faults);
}

}
