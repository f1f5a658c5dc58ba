#include "match3/model/ViewController.h"
#include "match3/model/Field.h"
#include "match3/model/Require.h"

namespace Bramblewick::Match3 {

// How many cells away a match still shakes and an explosion still pushes the chips.
static constexpr int shakeReach = 2, waveReach = 3;

ViewController::ViewController(Timeline& t, const AnimationDurationSettings& d) : FieldActors(t), durations(d) {}

void ViewController::Initialize(const Field& f, FieldPictures* p) {
    FieldActors::Initialize(f, p);
    for (auto& h : f.HiddenObjects)
        hidden.push_back(h.settings.leftTopAngle);
    SwapDenied = false;
}

// ---- Chips come ----

void ViewController::CreateChip(Point p, BaseChip chip) {
    Require(!ChipAt(p), "Chip View at {0} is not null", {p});
    AddChipToField(p, chip, p);
}

void ViewController::CreateChipForcely(Point p, BaseChip chip) {
    if (ChipAt(p))
        DismissChip(p, {});
    AddChipToField(p, chip, p);
}

void ViewController::SetChipActive(Point p, bool active) {
    if (auto* actor = ChipAt(p)) {
        actor->active = active;
        if (pictures)
            pictures->ChipActive(*actor);
    }
}

AnimationEvents& ViewController::Spawn(Point from, Point to, BaseChip chip) {
    Require(!ChipAt(to), "Spawn: chip view at position {0} is not null", {to});
    auto* actor = AddChipToField(to, chip, from);
    Require(actor, "Spawn: there is no chip for {0}", {to});
    return OfChip(*actor, Act::FallCycle, durations.chips.fallOneCell, from, to, Push::AddInstantly);
}

AnimationEvents& ViewController::UpdateChip(Point p, BaseChip chip, AddDelays delays) {
    auto& actor = Take(p, "Update Chip: chip view at position {0} is null");
    auto& events = OfChip(actor, Act::UpdateChip, delays(durations.chips.updateChip), p, p, Push::Add);
    return events.OnStart([&actor, chip] { actor.chip = chip; });
}

AnimationEvents& ViewController::CreatePassiveBooster(Point p, BaseChip chip, AddDelays delays) {
    auto& actor = Take(p, "Create Passive Bonus = chip at {0} is null");
    auto& events =
        OfChip(actor, Act::CreatePassiveBooster, delays(durations.chips.updateChip), p, p, Push::PushNotCount);
    return events.OnStart([&actor, chip] { actor.chip = chip; });
}

void ViewController::AddBarrierToChip(Point p, const Barrier& barrier) {
    auto& actor = Take(p, "Add Barrier To Chip: View at {0} is null");
    if (pictures)
        pictures->BarrierAdded(actor, barrier);
}

void ViewController::UpdateMoveTimer(Point p, int moves) {
    // One that is falling shows it when it lands.
    if (auto* actor = ChipAt(p); actor && pictures)
        pictures->MoveTimer(*actor, moves);
}

void ViewController::FillColorBottle(Point p, float level) {
    if (auto* actor = ChipAt(p); actor && pictures)
        pictures->ColorBottle(*actor, level);
}

void ViewController::MockChipSprites(ChipType type, ChipBonusType bonus, const char* key) {
    if (pictures)
        pictures->MockChipSprites({type, bonus}, key);
}

// ---- Chips move ----

AnimationEvents& ViewController::Swap(Point from, Point to, AddDelays delays, bool targetIsEmpty) {
    HideHint();
    auto time = delays(durations.chips.swap);
    auto& a = TakeAway(from, "Swap From: Can't find chip view at position {0}");
    auto& moving = OfChip(a, Act::SwapForeground, time, from, to, Push::Add).OnFinish([this, &a, to] { Land(a, to); });
    if (targetIsEmpty)
        return moving;
    auto& b = TakeAway(to, "Swap To: Can't find chip view at position {0}");
    return SynchronizedEvents(moving,
        OfChip(b, Act::SwapBackground, time, to, from, Push::Add).OnFinish([this, &b, from] { Land(b, from); }));
}

AnimationEvents& ViewController::WrongSwap(Point from, Point to, AddDelays delays, bool targetIsEmpty) {
    auto time = delays(durations.chips.swap);
    auto thereAndBack = [&](Point at, Point other, Act there, Act back, const char* message) -> AnimationEvents& {
        auto& actor = Take(at, message);
        return EventsSequence(
            OfChip(actor, there, time, at, other, Push::Add), [this, &actor, at, other, back]() -> AnimationEvents& {
                return OfChip(actor, back, durations.chips.swap, other, at, Push::Add);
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

AnimationEvents& ViewController::Fall(Point from, Point to) {
    auto& actor = TakeAway(from, "Fall: Chip at position {0} is null.");
    return OfChip(actor, Act::FallCycle, durations.chips.fallOneCell, from, to, Push::AddInstantly)
        .OnFinish([this, &actor, to] { Land(actor, to); });
}

AnimationEvents& ViewController::FallFinished(Point p) {
    return OfChip(Take(p, "Fall finishing: Chip at position {0} is null."), Act::FallFinish,
        durations.chips.fallFinishing, p, p, Push::Add);
}

AnimationEvents& ViewController::TeleportChip(Point from, Point to) {
    auto& actor = TakeAway(from, "Teleport chip: Chip at position {0} is null.");
    return OfChip(actor, Act::Teleport, durations.chips.fallThroughTeleport, from, to, Push::Add)
        .OnIteration(0, [this, &actor, to] { Land(actor, to); });
}

AnimationEvents& ViewController::MoveChipOnRoad(Point from, Point to) {
    return Carry(from, to, Act::MoveOnRoad, durations.chips.moveOnRoad);
}
AnimationEvents& ViewController::MoveChipTornEdge(Point from, Point to) {
    return Carry(from, to, Act::MoveTornEdge, durations.chips.moveTornEdge);
}

AnimationEvents& ViewController::Shuffle(Point from, Point to) {
    auto &a = Take(from, "Shuffle: Can't find chip at position {0}"),
         &b = Take(to, "Shuffle: Can't find chip at position {0}");
    chips[from] = chips[to] = nullptr;
    return SynchronizedEvents(
        OfChip(a, Act::Shuffle, durations.chips.shuffle, from, to, Push::Add).OnFinish([this, &a, to] { Land(a, to); }),
        OfChip(b, Act::Shuffle, durations.chips.shuffle, to, from, Push::Add).OnFinish([this, &b, from] {
            Land(b, from);
        }));
}

AnimationEvents& ViewController::Shuffle(Point p) {
    return OfChip(
        Take(p, "Shuffle: Can't find chip at position {0}"), Act::Shuffle, durations.chips.shuffle, p, p, Push::Add);
}

AnimationEvents& ViewController::MoveChip(BaseChip chip, Point from, Point to, AddDelays delays) {
    auto& a = OfField(Act::MoveChip, delays(durations.field.moveChip), from, to);
    a.shown.chip = chip;
    return Start(a);
}

AnimationEvents& ViewController::JumpOutField(BaseChip chip, Point from, AddDelays delays) {
    auto& a = OfField(Act::JumpOutField, delays(durations.chips.jumpOutFromField), from, from);
    a.shown.chip = chip;
    return Start(a);
}

// ---- Chips go ----

AnimationEvents& ViewController::DismissChip(Point p, AddDelays delays) {
    return Remove(TakeAway(p, "Dismiss: can't find chip view at position {0}"), Act::Dismiss,
        delays(durations.chips.dismiss), p, p, Push::PushThrough, 2);
}
AnimationEvents& ViewController::DismissChipSilently(Point p, AddDelays delays) {
    return Remove(TakeAway(p, "Dismiss Silently: can't find chip view at position {0}"), Act::DismissSilently,
        delays(durations.chips.dismiss), p, p, Push::PushThrough, 0);
}
AnimationEvents& ViewController::DismissGoalChip(Point p, AddDelays delays) {
    return Remove(TakeAway(p, "Dismiss Goal: can't find chip view at position {0}"), Act::DismissGoal,
        delays(durations.chips.dismissGoal), p, p, Push::PushThrough, 1);
}
AnimationEvents& ViewController::PutTogether(Point from, Point to, AddDelays delays) {
    return Remove(TakeAway(from, "Put Together: chip view at position {0} is null"), Act::PutTogether,
        delays(durations.chips.putTogether), from, to, Push::Add, 1);
}
AnimationEvents& ViewController::DropIntoSpot(Point from, Point spot) {
    return Remove(TakeAway(from, "Drop Into Spot: Can't find chip view at position {0}"), Act::DropIntoSpot,
        durations.chips.fallOneCell, from, spot, Push::Add, -1);
}

// ---- Chips react ----

AnimationEvents& ViewController::BreakBarrier(Point p, const Barrier& barrier, AddDelays delays) {
    auto& actor = Take(p, "Break Barrier: View at {0} is null");
    auto& a = Begin(actor.queue, Act::BreakBarrier, delays(durations.chips.dismiss), p, p);
    a.shown.chipActor = &actor;
    a.shown.number = barrier.Value();
    actor.queue.Start(a, Push::Add);
    return a.events;
}
AnimationEvents& ViewController::AffectBySeeker(Point p, AddDelays delays) {
    // What waits in its queue still comes: unlike a dismissed chip it goes on living until the seeker lands.
    return OfChip(Take(p, "SeekerTarget: can't find chip view at position {0}"), Act::SeekerTarget,
        delays(durations.chips.dismiss), p, p, Push::PushThrough);
}
AnimationEvents& ViewController::AffectByColorBomb(Point p, AddDelays delays) {
    return OfChip(Take(p, "Dismiss By ColorBomb: can't find chip view at position {0}"), Act::AffectByColorBomb,
        delays(Duration{0, {0.01f}, 0}), p, p, Push::PushThrough);
}
AnimationEvents& ViewController::ActivateColorBomb(Point p, AddDelays delays) {
    return OfChip(Take(p, "Activate color bomb at position {0}: has no view"), Act::ActivateColorBomb,
        delays(durations.chips.dismiss), p, p, Push::PushThrough);
}
AnimationEvents& ViewController::NegativeReaction(Point p, AddDelays delays) {
    return OfChip(Take(p, "NegativeReaction: can't find chip view at position {0}"), Act::NegativeReaction,
        delays(durations.chips.negativeReaction), p, p, Push::PushThrough);
}
void ViewController::ChipShaking(Point p) {
    auto& actor = Take(p, "Chip Shake: no chip view on {0}");
    if (pictures)
        pictures->ChipShaking(actor);
}
void ViewController::ChipHinting(Point p) {
    auto& actor = Take(p, "Chip Hinting: no chip view on {0}");
    if (pictures)
        pictures->ChipHinting(actor);
}

void ViewController::Shake(const Point* points, int count) {
    auto& a = OfField(Act::RadialShake, durations.chips.radialShake, points[0], points[count - 1]);
    a.shown.points.assign(points, points + count);
    a.shown.number = shakeReach;
    Start(a);
}

void ViewController::ExplosionWave(Point from, AddDelays delays) {
    // One animation for the whole ring of chips: it lasts until the wave has passed the farthest.
    auto& a = OfField(Act::ExplosionWave,
        delays(durations.AddExplosionTime(durations.chips.explosionWave, 1, waveReach - 1)), from, from);
    a.shown.number = waveReach;
    Start(a);
}

// ---- Cells ----

void ViewController::LightOut(Point p) { OfCell(p, Act::LightOut, durations.cells.lightOut, nullptr, Push::Add); }
AnimationEvents& ViewController::CellBreakCrashTile(Point p, const Cell& cell, AddDelays delays) {
    return OfCell(p, Act::CrashTile, delays(durations.cells.breakCrashTile), &cell, Push::PushThrough);
}
AnimationEvents& ViewController::CellBreakBlocker(Point p, const Cell& cell, AddDelays delays) {
    return OfCell(p, Act::HitBlocker, delays(durations.cells.breakBlocker), &cell, Push::PushThrough);
}
AnimationEvents& ViewController::RestoreBlocker(Point p, const Cell& cell, AddDelays delays) {
    return OfCell(p, Act::RestoreBlocker, delays(durations.cells.breakBlocker), &cell, Push::PushThrough);
}
AnimationEvents& ViewController::CellHitContainer(Point p, const Cell& cell, AddDelays delays) {
    return OfCell(p, Act::HitBarrel, delays(durations.cells.updateContainer), &cell, Push::PushThrough);
}
AnimationEvents& ViewController::SpawnBlocker(
    Point p, const Cell& cell, AddDelays delays, bool showSpawnAnim, bool removeChip) {
    if (removeChip && ChipAt(p))
        DismissChipSilently(p, delays);
    auto& actor = CellActorAt(p);
    auto& a = Begin(actor.queue, Act::BlockerSpawn, delays(durations.cells.blockerSpawn), p, p);
    a.shown.cellActor = &actor;
    a.shown.cell = cell;
    a.shown.number = showSpawnAnim;
    actor.queue.Start(a, Push::Add);
    return a.events;
}
AnimationEvents& ViewController::MoveLilyOnRoad(Point from, Point to) {
    return CarryCell(from, to, Act::MoveLily, durations.chips.moveOnRoad);
}
AnimationEvents& ViewController::MoveLilyTornEdge(Point from, Point to) {
    return CarryCell(from, to, Act::MoveLilyTornEdge, durations.chips.moveTornEdge);
}
AnimationEvents& ViewController::FallChipOnLily(Point p) {
    return OfCell(p, Act::FallChipOnLily, durations.cells.fallChipOnLily, nullptr, Push::PushThrough);
}
AnimationEvents& ViewController::HitObstacle(const Obstacle& obstacle, AddDelays delays) {
    auto& a = OfField(Act::HitObstacle, delays(durations.field.obstacleHit), obstacle.Begin(), obstacle.End());
    a.shown.obstacle = obstacle;
    return Start(a, Push::PushNotCount);
}

// ---- Bonuses and explosions ----

AnimationEvents& ViewController::OfFieldWith(Act act, const Duration& time, Point from, Point to, BaseChip chip) {
    auto& a = OfField(act, time, from, to);
    a.shown.chip = chip;
    return Start(a);
}
AnimationEvents& ViewController::ActivateHorizontalBonus(Point p, BaseChip bonus, AddDelays delays) {
    return OfFieldWith(Act::Horizontal, delays(durations.field.lineBonus), p, p, bonus);
}
AnimationEvents& ViewController::ActivateVerticalBonus(Point p, ChipType type, AddDelays delays) {
    return OfFieldWith(Act::Vertical, delays(durations.field.lineBonus), p, p, {type, ChipBonusType::Vertical});
}
AnimationEvents& ViewController::ActivateAOEStage1(Point p, ChipType type, AddDelays delays) {
    ExplosionWave(p, delays);
    return OfFieldWith(
        Act::AOEStage1Explosion, delays(durations.field.bombBonus), p, p, {type, ChipBonusType::AOEStage1});
}
AnimationEvents& ViewController::ActivateAOEStage2(Point p, ChipType type, AddDelays delays) {
    auto& events = OfFieldWith(
        Act::AOEStage2Explosion, delays(durations.field.bombActivatedBonus), p, p, {type, ChipBonusType::AOEStage2});
    ExplosionWave(p, delays);
    return events;
}
AnimationEvents& ViewController::ActivateAOECombo(Point p, ChipType type, AddDelays delays) {
    ExplosionWave(p, delays);
    return OfFieldWith(Act::AOEStage2Explosion, delays(durations.field.bombActivatedBonus), p, p,
        {type, ChipBonusType::AOEComboStage2});
}
AnimationEvents& ViewController::ActivateDoubleAOE(Point p, ChipType type, AddDelays delays) {
    ExplosionWave(p, delays);
    return ActivateAOECombo(p, type, delays);
}
AnimationEvents& ViewController::CombinationAOEAndLine(Point start, BaseChip bomb, AddDelays delays) {
    if (bomb.bonusType != ChipBonusType::AOEStage1)
        Fail("Chip must be an aoe bonus, target chip: " + bomb.ToString());
    return OfFieldWith(Act::CombinationAOEAndLine, delays(durations.field.combinationBombAndLine), start, start, bomb);
}
AnimationEvents& ViewController::CombinationColorBombAndColorBomb(
    Point explosion, Point combination, AddDelays delays) {
    return OfFieldWith(Act::CombinationColorBombAndColorBomb, delays(durations.field.combinationColorBombs), explosion,
        combination, {});
}
AnimationEvents& ViewController::CreateCombination(
    Point from, BaseChip fromChip, Point to, BaseChip toChip, AddDelays delays) {
    auto& a = OfField(Act::CreateCombination, delays(durations.field.createCombination), from, to);
    a.shown.chip = fromChip;
    a.shown.other = toChip;
    return Start(a);
}
AnimationEvents& ViewController::LetColorBombTentacle(Point from, Point to, AddDelays delays) {
    return LetColorBombTentacle(from, from, to, delays);
}
AnimationEvents& ViewController::LetColorBombTentacle(Point one, Point two, Point to, AddDelays delays) {
    auto& a = OfField(Act::ColorBombTrail, delays(durations.field.colorBombTentacle), one, to);
    a.shown.between = two;
    return Start(a);
}
AnimationEvents& ViewController::ColorBombSplash(Point one, Point two, float seconds, AddDelays delays) {
    auto& a = OfField(Act::ColorBombSplash, delays(Duration{0, {seconds}, 0}), one, one);
    a.shown.between = two;
    return Start(a);
}
AnimationEvents& ViewController::ActivateSeeker(BaseChip chip, Point from, Point to, AddDelays delays) {
    return ActivateSeekerCombo(chip, from, from, to, delays);
}
AnimationEvents& ViewController::ActivateSeekerCombo(
    BaseChip combo, Point seeker, Point combination, Point target, AddDelays delays) {
    auto& a = OfField(Act::Seeker, delays(durations.field.seeker), seeker, target);
    a.shown.between = combination;
    a.shown.chip = combo;
    return Start(a);
}
AnimationEvents& ViewController::SeekerCross(AddDelays delays, const std::vector<Point>& points) {
    auto& a = OfField(Act::SeekerCross, delays(durations.field.seekerCross), points.empty() ? Point{} : points[0], {});
    a.shown.points = points;
    return Start(a);
}
void ViewController::BoxWithSeekersExplosion(Point p, ChipType type, AddDelays delays) {
    OfFieldWith(
        Act::BoxWithSeekers, delays(durations.field.boxWithSeekers), p, p, {type, ChipBonusType::BoxWithSeekers});
}
AnimationEvents& ViewController::TriggeredExplosion(Point p) {
    return Start(OfField(Act::TriggeredExplosion, durations.field.triggeredExplosion, p, p), Push::AddInstantly);
}

// ---- Flights ----

AnimationEvents& ViewController::Flight(Act act, const Duration& time, Point from, Point between, BaseChip chip,
    Resource resource, int spot, Engine::Vec3 location) {
    auto& a = OfField(act, time, from, from);
    a.shown.between = between;
    a.shown.chip = chip;
    a.shown.resource = resource;
    a.shown.number = spot;
    a.shown.location = location;
    return Start(a, act == Act::CollectMovesChip ? Push::PushNotCount : Push::PushThrough);
}
AnimationEvents& ViewController::AnimateChipGoalCollected(
    Point p, BaseChip chip, const GoalViewData& data, AddDelays delays) {
    return Flight(Act::GoalChipCollected, delays(durations.goals.chipCollected), p, p, chip, data.Resource, data.Spot,
        data.Location);
}
AnimationEvents& ViewController::AnimateChipGoalCollectedBetween(
    Point one, Point two, BaseChip chip, int spot, AddDelays delays) {
    return Flight(Act::GoalChipCollected, delays(durations.goals.chipCollected), one, two, chip, Resource::Nothing,
        spot, {0, 0, 0});
}
AnimationEvents& ViewController::AnimateDropItemCollected(Point p, Resource resource, int spot, AddDelays delays) {
    return Flight(
        Act::DropItemCollected, delays(durations.goals.dropItemCollected), p, p, {}, resource, spot, {0, 0, 0});
}
AnimationEvents& ViewController::AnimateExtraResourceCollected(Point p, Resource resource, int spot, AddDelays delays) {
    return Flight(Act::ExtraResourceCollected, delays(durations.goals.extraResourceCollected), p, p, {}, resource, spot,
        {0, 0, 0});
}
AnimationEvents& ViewController::CollectHiddenObject(
    const HiddenObjectSettings& object, Resource resource, int spot, AddDelays delays) {
    auto corner = object.leftTopAngle;
    Require(std::find(hidden.begin(), hidden.end(), corner) != hidden.end(), "Can't find hidden object {0}", {corner});
    auto& a = OfField(Act::HiddenObjectCollected, delays(durations.goals.hiddenObjectCollected), corner, corner);
    a.shown.hiddenObject = object;
    a.shown.resource = resource;
    a.shown.number = spot;
    return Start(a).OnStart([this, corner] { std::erase(hidden, corner); });
}
AnimationEvents& ViewController::AnimateMovesChipCollected(Point p, ChipType type, AddDelays delays) {
    return Flight(Act::CollectMovesChip, delays(durations.goals.movesChipCollected), p, p, {type, ChipBonusType::None},
        Resource::Nothing, -1, {0, 0, 0});
}
AnimationEvents& ViewController::AnimateCoinCollected(Point p, AddDelays delays) {
    return Flight(
        Act::CoinCollected, delays(durations.goals.chipCollected), p, p, {}, Resource::Nothing, -1, {0, 0, 0});
}
AnimationEvents& ViewController::CoinTrail(Point to, AddDelays delays) { return CoinTrail(Point::Default, to, delays); }
AnimationEvents& ViewController::CoinTrail(Point from, Point to, AddDelays delays) {
    return Start(OfField(Act::CoinTrail, delays(durations.field.coinTrail), from, to), Push::PushNotCount);
}
AnimationEvents& ViewController::SurpriseBoxSpawn(Point from, Point to, AddDelays delays) {
    return Start(
        OfField(Act::SurpriseBoxSpawn, delays(durations.field.surpriseBoxSpawn), from, to), Push::PushNotCount);
}

// ---- The whole field ----

AnimationEvents& ViewController::ShowWindBlow(Point begin, Point end) {
    return Start(OfField(Act::WindBlow, durations.field.windBlow, begin, end), Push::AddInstantly);
}
AnimationEvents& ViewController::SpawnFXBetween(Point one, Point two, const char* poolKey, AddDelays delays) {
    auto& a = OfField(Act::SpawnFXOnField, delays(Duration{0, {1}, 0}), one, one);
    a.shown.between = two;
    a.shown.key = poolKey;
    return Start(a, Push::PushNotCount);
}
AnimationEvents& ViewController::FinalCascadeExplosion(Point center, AddDelays delays) {
    return Start(OfField(Act::FinalCascadeExplosion, delays(durations.field.finalCascadeExplosion), center, center),
        Push::PushNotCount);
}
AnimationEvents& ViewController::LevelComplete(AddDelays delays) {
    return Start(OfField(Act::LevelComplete, delays(durations.field.levelCompleteMessage), {}, {}));
}
void ViewController::SetShowingGravityState(bool show) {
    if (pictures)
        pictures->SetShowingGravityState(show);
}
void ViewController::CascadeFinished(const MatchLine& move, bool shouldOutline) {
    if (pictures)
        pictures->CascadeFinished(move, shouldOutline);
}
void ViewController::HideHint() {
    if (pictures)
        pictures->HideHint();
}
void ViewController::OnFinalCascadeLaunch() { HideHint(); }
void ViewController::HideField(std::function<void()> onComplete) {
    if (pictures)
        pictures->HideField(std::move(onComplete));
    else
        onComplete();
}

// ---- Boosters and animals ----

AnimationEvents& ViewController::ShovelDeleteChip(Point p) {
    HideHint();
    return Start(OfField(Act::ShovelDeleteChip, durations.boosters.shovelDeleteChip, p, p));
}
AnimationEvents& ViewController::BringBooster(Point to, BaseChip chip, AddDelays delays) {
    return OfFieldWith(Act::BringBooster, delays(durations.boosters.spawnPassiveBooster), to, to, chip);
}
AnimationEvents& ViewController::PigExplosion(Point center) {
    return Start(OfField(Act::PigExplosion, durations.PigExplosionBooster, center, center));
}
AnimationEvents& ViewController::CowExplosion(const std::vector<Point>& targets) {
    auto& a = OfField(Act::CowExplosion, durations.CowExplosionBooster, {}, {});
    a.shown.points = targets;
    return Start(a);
}
AnimationEvents& ViewController::SheepSeeker() {
    return Start(OfField(Act::SheepSeeker, durations.SheepSeekerBooster, {}, {}));
}
AnimationEvents& ViewController::ChickenMoves() {
    return Start(OfField(Act::ChickenMoves, durations.ChickenMovesBooster, {}, {}));
}
AnimationEvents& ViewController::HorsePresent() {
    return Start(OfField(Act::HorsePresent, durations.HorsePresentBooster, {}, {}));
}

}
