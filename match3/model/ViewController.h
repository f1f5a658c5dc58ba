#pragma once
#include "match3/model/AnimationDurationSettings.h"
#include "match3/model/FieldActors.h"

namespace Bramblewick::Match3 {

// What the rules ask of the field's picture. The rules change the field at once, then ask for the change to be shown,
// and go on when the handle calls back: later, never inside the request. Every request runs on the queues of chips,
// cells and field with the configured timings, the same with a picture and without, so that a level ends the same.
class ViewController final : public FieldActors {
public:
    ViewController(Timeline& timeline, const AnimationDurationSettings& durations);
    void Initialize(const Field& field, FieldPictures* pictures = nullptr);
    bool SwapDenied = false;  // tutorials: no swap by hand meanwhile

    // ---- chips come ----
    void CreateChip(Point position, BaseChip chip);
    void AddChipSilently(Point position, BaseChip chip) { CreateChip(position, chip); }
    void CreateChipForcely(Point position, BaseChip chip);  // instead of the one that is there
    void SetChipActive(Point position, bool active);        // hidden or shown
    AnimationEvents& Spawn(Point from, Point to, BaseChip chip);
    AnimationEvents& UpdateChip(Point position, BaseChip chip, AddDelays delays);
    AnimationEvents& CreatePassiveBooster(Point position, BaseChip chip, AddDelays delays);
    void AddBarrierToChip(Point position, const Barrier& barrier);
    void UpdateMoveTimer(Point position, int moves);
    void FillColorBottle(Point position, float level);
    void MockChipSprites(ChipType type, ChipBonusType bonus, const char* key);

    // ---- chips move ----
    AnimationEvents& Swap(Point from, Point to, AddDelays delays, bool targetIsEmpty);
    AnimationEvents& WrongSwap(Point from, Point to, AddDelays delays, bool targetIsEmpty);
    AnimationEvents& Fall(Point from, Point to);
    AnimationEvents& FallFinished(Point position);
    AnimationEvents& TeleportChip(Point from, Point to);
    AnimationEvents& MoveChipOnRoad(Point from, Point to);
    AnimationEvents& MoveChipTornEdge(Point from, Point to);
    AnimationEvents& Shuffle(Point from, Point to);
    AnimationEvents& Shuffle(Point position);
    AnimationEvents& MoveChip(BaseChip chip, Point from, Point to, AddDelays delays);  // a flying copy
    AnimationEvents& JumpOutField(BaseChip chip, Point from, AddDelays delays);

    // ---- chips go ----
    AnimationEvents& DismissChip(Point position, AddDelays delays);
    AnimationEvents& DismissChipSilently(Point position, AddDelays delays);
    AnimationEvents& DismissGoalChip(Point position, AddDelays delays);
    AnimationEvents& PutTogether(Point from, Point to, AddDelays delays);
    AnimationEvents& DropIntoSpot(Point from, Point spot);

    // ---- chips react ----
    AnimationEvents& BreakBarrier(Point position, const Barrier& barrier, AddDelays delays);
    AnimationEvents& AffectBySeeker(Point position, AddDelays delays);
    AnimationEvents& AffectByColorBomb(Point position, AddDelays delays);
    AnimationEvents& ActivateColorBomb(Point position, AddDelays delays);
    AnimationEvents& NegativeReaction(Point position, AddDelays delays);
    void ChipShaking(Point position);
    void ChipHinting(Point position);
    void Shake(const Point* points, int count);  // the chips around a matched line
    void ExplosionWave(Point from, AddDelays delays);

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

    // ---- bonuses and explosions ----
    AnimationEvents& ActivateHorizontalBonus(Point position, BaseChip bonus, AddDelays delays);
    AnimationEvents& ActivateVerticalBonus(Point position, ChipType type, AddDelays delays);
    AnimationEvents& ActivateAOEStage1(Point position, ChipType type, AddDelays delays);
    AnimationEvents& ActivateAOEStage2(Point position, ChipType type, AddDelays delays);
    AnimationEvents& ActivateAOECombo(Point position, ChipType type, AddDelays delays);
    AnimationEvents& ActivateDoubleAOE(Point position, ChipType type, AddDelays delays);
    AnimationEvents& CombinationAOEAndLine(Point start, BaseChip bomb, AddDelays delays);
    AnimationEvents& CombinationColorBombAndColorBomb(Point explosion, Point combination, AddDelays delays);
    AnimationEvents& CreateCombination(Point from, BaseChip fromChip, Point to, BaseChip toChip, AddDelays delays);
    AnimationEvents& LetColorBombTentacle(Point from, Point to, AddDelays delays);
    AnimationEvents& LetColorBombTentacle(Point one, Point two, Point to, AddDelays delays);  // from between two points
    AnimationEvents& ColorBombSplash(Point one, Point two, float seconds, AddDelays delays);
    AnimationEvents& ActivateSeeker(BaseChip chip, Point from, Point to, AddDelays delays);
    AnimationEvents& ActivateSeekerCombo(
        BaseChip combo, Point seeker, Point combination, Point target, AddDelays delays);
    AnimationEvents& SeekerCross(AddDelays delays, const std::vector<Point>& points);
    void BoxWithSeekersExplosion(Point position, ChipType type, AddDelays delays);
    AnimationEvents& TriggeredExplosion(Point position);

    // ---- flights ----
    AnimationEvents& AnimateChipGoalCollected(
        Point position, BaseChip chip, const GoalViewData& data, AddDelays delays);
    AnimationEvents& AnimateChipGoalCollectedBetween(Point one, Point two, BaseChip chip, int spot, AddDelays delays);
    AnimationEvents& AnimateDropItemCollected(Point position, Resource resource, int spot, AddDelays delays);
    AnimationEvents& AnimateExtraResourceCollected(Point position, Resource resource, int spot, AddDelays delays);
    AnimationEvents& CollectHiddenObject(
        const HiddenObjectSettings& object, Resource resource, int spot, AddDelays delays);
    AnimationEvents& AnimateMovesChipCollected(Point position, ChipType type, AddDelays delays);
    AnimationEvents& AnimateCoinCollected(Point position, AddDelays delays);
    AnimationEvents& CoinTrail(Point to, AddDelays delays);  // from the moves counter
    AnimationEvents& CoinTrail(Point from, Point to, AddDelays delays);
    AnimationEvents& SurpriseBoxSpawn(Point from, Point to, AddDelays delays);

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
    void HideHint();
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

private:
    AnimationEvents& OfFieldWith(Act act, const Duration& time, Point from, Point to, BaseChip chip);
    AnimationEvents& Flight(Act act, const Duration& time, Point from, Point between, BaseChip chip, Resource resource,
        int spot, Engine::Vec3 location);
    const AnimationDurationSettings& durations;
    std::vector<Point> hidden;  // hidden objects still to be collected, by their corner
};

}
