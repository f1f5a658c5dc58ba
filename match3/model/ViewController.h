#pragma once
#include "match3/model/AnimationQueue.h"
#include "match3/model/Goals.h"
#include "match3/model/HiddenObject.h"
#include "match3/model/Match.h"

// What the rules ask of the field's picture. The rules change the field at once, then ask for the change to be shown,
// and go on when the handle calls back: later, never inside the request. QueuedViewController answers, with and without
// a picture; a picture follows it as FieldPictures.
namespace Bramblewick::Match3 {

using namespace AnimationQueue;

class Field;

class ViewController {
public:
    virtual ~ViewController() = default;

    virtual bool AllAnimationsFinished() const = 0;
    virtual void StopAllAnimations() = 0;
    bool SwapDenied = false;  // tutorials: no swap by hand meanwhile

    // ---- chips come ----
    virtual void CreateChip(Point position, BaseChip chip) = 0;
    void AddChipSilently(Point position, BaseChip chip) { CreateChip(position, chip); }
    virtual void CreateChipForcely(Point position, BaseChip chip) = 0;  // instead of the one that is there
    virtual void SetChipActive(Point position, bool active) = 0;        // hidden or shown
    virtual AnimationEvents& Spawn(Point from, Point to, BaseChip chip) = 0;
    virtual AnimationEvents& UpdateChip(Point position, BaseChip chip, AddDelays delays) = 0;
    virtual AnimationEvents& CreatePassiveBooster(Point position, BaseChip chip, AddDelays delays) = 0;
    virtual void AddBarrierToChip(Point position, const Barrier& barrier) = 0;
    virtual void UpdateMoveTimer(Point position, int moves) = 0;
    virtual void FillColorBottle(Point position, float level) = 0;
    virtual void MockChipSprites(ChipType type, ChipBonusType bonus, const char* key) = 0;

    // ---- chips move ----
    virtual AnimationEvents& Swap(Point from, Point to, AddDelays delays, bool targetIsEmpty) = 0;
    virtual AnimationEvents& WrongSwap(Point from, Point to, AddDelays delays, bool targetIsEmpty) = 0;
    virtual AnimationEvents& Fall(Point from, Point to) = 0;
    virtual AnimationEvents& FallFinished(Point position) = 0;
    virtual AnimationEvents& TeleportChip(Point from, Point to) = 0;
    virtual AnimationEvents& MoveChipOnRoad(Point from, Point to) = 0;
    virtual AnimationEvents& MoveChipTornEdge(Point from, Point to) = 0;
    virtual AnimationEvents& Shuffle(Point from, Point to) = 0;
    virtual AnimationEvents& Shuffle(Point position) = 0;
    virtual AnimationEvents& MoveChip(BaseChip chip, Point from, Point to, AddDelays delays) = 0;  // a flying copy
    virtual AnimationEvents& JumpOutField(BaseChip chip, Point from, AddDelays delays) = 0;

    // ---- chips go ----
    virtual AnimationEvents& DismissChip(Point position, AddDelays delays) = 0;
    virtual AnimationEvents& DismissChipSilently(Point position, AddDelays delays) = 0;
    virtual AnimationEvents& DismissGoalChip(Point position, AddDelays delays) = 0;
    virtual AnimationEvents& PutTogether(Point from, Point to, AddDelays delays) = 0;
    virtual AnimationEvents& DropIntoSpot(Point from, Point spot) = 0;

    // ---- chips react ----
    virtual AnimationEvents& BreakBarrier(Point position, const Barrier& barrier, AddDelays delays) = 0;
    virtual AnimationEvents& AffectBySeeker(Point position, AddDelays delays) = 0;
    virtual AnimationEvents& AffectByColorBomb(Point position, AddDelays delays) = 0;
    virtual AnimationEvents& ActivateColorBomb(Point position, AddDelays delays) = 0;
    virtual AnimationEvents& NegativeReaction(Point position, AddDelays delays) = 0;
    virtual void ChipShaking(Point position) = 0;
    virtual void ChipHinting(Point position) = 0;
    virtual void Shake(const Point* points, int count) = 0;  // the chips around a matched line
    virtual void ExplosionWave(Point from, AddDelays delays) = 0;

    // ---- cells: shown as the given copy, taken right after the change ----
    virtual void LightOut(Point position) = 0;
    virtual AnimationEvents& CellBreakCrashTile(Point position, const Cell& cell, AddDelays delays) = 0;
    virtual AnimationEvents& CellBreakBlocker(Point position, const Cell& cell, AddDelays delays) = 0;
    virtual AnimationEvents& RestoreBlocker(Point position, const Cell& cell, AddDelays delays) = 0;
    virtual AnimationEvents& CellHitContainer(Point position, const Cell& cell, AddDelays delays) = 0;
    virtual AnimationEvents& SpawnBlocker(
        Point position, const Cell& cell, AddDelays delays, bool showSpawnAnim, bool removeChip) = 0;
    virtual AnimationEvents& MoveLilyOnRoad(Point from, Point to) = 0;
    virtual AnimationEvents& MoveLilyTornEdge(Point from, Point to) = 0;
    virtual AnimationEvents& FallChipOnLily(Point position) = 0;
    virtual AnimationEvents& HitObstacle(const Obstacle& obstacle, AddDelays delays) = 0;

    // ---- bonuses and explosions ----
    virtual AnimationEvents& ActivateHorizontalBonus(Point position, BaseChip bonus, AddDelays delays) = 0;
    virtual AnimationEvents& ActivateVerticalBonus(Point position, ChipType type, AddDelays delays) = 0;
    virtual AnimationEvents& ActivateAOEStage1(Point position, ChipType type, AddDelays delays) = 0;
    virtual AnimationEvents& ActivateAOEStage2(Point position, ChipType type, AddDelays delays) = 0;
    virtual AnimationEvents& ActivateAOECombo(Point position, ChipType type, AddDelays delays) = 0;
    virtual AnimationEvents& ActivateDoubleAOE(Point position, ChipType type, AddDelays delays) = 0;
    virtual AnimationEvents& CombinationAOEAndLine(Point start, BaseChip bomb, AddDelays delays) = 0;
    virtual AnimationEvents& CombinationColorBombAndColorBomb(Point explosion, Point combination, AddDelays delays) = 0;
    virtual AnimationEvents& CreateCombination(
        Point from, BaseChip fromChip, Point to, BaseChip toChip, AddDelays delays) = 0;
    virtual AnimationEvents& LetColorBombTentacle(Point from, Point to, AddDelays delays) = 0;
    virtual AnimationEvents& LetColorBombTentacle(
        Point one, Point two, Point to, AddDelays delays) = 0;  // from between two points
    virtual AnimationEvents& ColorBombSplash(Point one, Point two, float seconds, AddDelays delays) = 0;
    virtual AnimationEvents& ActivateSeeker(BaseChip chip, Point from, Point to, AddDelays delays) = 0;
    virtual AnimationEvents& ActivateSeekerCombo(
        BaseChip combo, Point seeker, Point combination, Point target, AddDelays delays) = 0;
    virtual AnimationEvents& SeekerCross(AddDelays delays, const std::vector<Point>& points) = 0;
    virtual void BoxWithSeekersExplosion(Point position, ChipType type, AddDelays delays) = 0;
    virtual AnimationEvents& TriggeredExplosion(Point position) = 0;

    // ---- flights ----
    virtual AnimationEvents& AnimateChipGoalCollected(
        Point position, BaseChip chip, const GoalViewData& data, AddDelays delays) = 0;
    virtual AnimationEvents& AnimateChipGoalCollectedBetween(
        Point one, Point two, BaseChip chip, int spot, AddDelays delays) = 0;
    virtual AnimationEvents& AnimateDropItemCollected(
        Point position, Resource resource, int spot, AddDelays delays) = 0;
    virtual AnimationEvents& AnimateExtraResourceCollected(
        Point position, Resource resource, int spot, AddDelays delays) = 0;
    virtual AnimationEvents& CollectHiddenObject(
        const HiddenObjectSettings& object, Resource resource, int spot, AddDelays delays) = 0;
    virtual AnimationEvents& AnimateMovesChipCollected(Point position, ChipType type, AddDelays delays) = 0;
    virtual AnimationEvents& AnimateCoinCollected(Point position, AddDelays delays) = 0;
    virtual AnimationEvents& CoinTrail(Point to, AddDelays delays) = 0;  // from the moves counter
    virtual AnimationEvents& CoinTrail(Point from, Point to, AddDelays delays) = 0;
    virtual AnimationEvents& SurpriseBoxSpawn(Point from, Point to, AddDelays delays) = 0;

    // ---- the whole field ----
    virtual AnimationEvents& ShowWindBlow(Point begin, Point end) = 0;
    virtual AnimationEvents& SpawnFXOnField(Point position, const char* poolKey, AddDelays delays) = 0;
    virtual AnimationEvents& FinalCascadeExplosion(Point center, AddDelays delays) = 0;
    virtual AnimationEvents& LevelComplete(AddDelays delays) = 0;
    virtual void SetShowingGravityState(bool show) = 0;
    virtual void CascadeFinished(const MatchLine& possibleMove, bool shouldOutline) = 0;  // hints from now on
    virtual void HideHint() = 0;
    virtual void OnFinalCascadeLaunch() = 0;
    virtual void HideField(std::function<void()> onComplete) = 0;

    // ---- boosters and animals ----
    virtual AnimationEvents& ShovelDeleteChip(Point position) = 0;
    virtual AnimationEvents& PigExplosion(Point center) = 0;
    virtual AnimationEvents& CowExplosion() = 0;
    virtual AnimationEvents& SheepSeeker() = 0;
    virtual AnimationEvents& ChickenMoves() = 0;
    virtual AnimationEvents& HorsePresent() = 0;
};

}
