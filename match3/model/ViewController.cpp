#include "match3/model/ViewController.h"
#include "match3/model/Field.h"

namespace Bramblewick::Match3 {

void ViewController::Initialize(const Field& f, FieldPictures* p) {
    FieldActors::Initialize(f, p);
    for (auto& h : f.HiddenObjects)
        hidden.push_back(h.settings.leftTopAngle);
    SwapDenied = false;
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
