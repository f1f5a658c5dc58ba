#pragma once
#include "match3/model/EffectRequests.h"

namespace Bramblewick::Match3 {

// What the rules ask of the field's picture. The rules change the field at once, then ask for the change to be shown,
// and go on when the handle calls back: later, never inside the request. Every request runs on the queues of chips,
// cells and field with the configured timings, the same with a picture and without, so that a level ends the same.
class ViewController final : public EffectRequests {
public:
    using EffectRequests::EffectRequests;
    void Initialize(const Field& field, FieldPictures* pictures = nullptr);
    bool SwapDenied = false;  // tutorials: no swap by hand meanwhile

    // ---- cells: shown as the given copy, taken right after the change ----
    void LightOut(Point position);
    AnimationEvents& CellBreakCrashTile(Point position, const Cell& cell, AddDelays delays);
    AnimationEvents& CellBreakBlocker(Point position, const Cell& cell, AddDelays delays);
    AnimationEvents& RestoreBlocker(Point position, const Cell& cell, AddDelays delays);
    AnimationEvents& CellHitContainer(Point position, const Cell& cell, AddDelays delays);
    AnimationEvents& SpawnBlocker(
        Point position, const Cell& cell, AddDelays delays, bool showSpawnAnim, bool removeChip);
    AnimationEvents& MoveLilyOnRoad(Point from, Point to);
    AnimationEvents& MoveLilyTornEdge(Point from, Point to);
    AnimationEvents& FallChipOnLily(Point position);
    AnimationEvents& HitObstacle(const Obstacle& obstacle, AddDelays delays);

    // ---- the whole field ----
    AnimationEvents& ShowWindBlow(Point begin, Point end);
    AnimationEvents& SpawnFXOnField(Point position, const char* poolKey, AddDelays delays) {
        return SpawnFXBetween(position, position, poolKey, delays);
    }
    AnimationEvents& SpawnFXBetween(Point one, Point two, const char* poolKey, AddDelays delays);
    AnimationEvents& FinalCascadeExplosion(Point center, AddDelays delays);
    AnimationEvents& LevelComplete(AddDelays delays);
    void SetShowingGravityState(bool show);
    void CascadeFinished(const MatchLine& possibleMove, bool shouldOutline);  // hints from now on
    void OnFinalCascadeLaunch();
    void HideField(std::function<void()> onComplete);

    // ---- boosters and animals ----
    AnimationEvents& ShovelDeleteChip(Point position);
    AnimationEvents& BringBooster(Point to, BaseChip chip, AddDelays delays);  // flies to its cell
    AnimationEvents& PigExplosion(Point center);
    AnimationEvents& CowExplosion(const std::vector<Point>& targets);
    AnimationEvents& SheepSeeker();
    AnimationEvents& ChickenMoves();
    AnimationEvents& HorsePresent();
};

}
