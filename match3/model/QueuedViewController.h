#pragma once
#include "match3/model/AnimationDurationSettings.h"
#include "match3/model/GridField.h"
#include "match3/model/ViewController.h"

namespace Bramblewick::Match3 {

// Every kind of animation. Who runs it: a chip, a cell or the field.
enum class Act : std::uint8_t {
    // of a chip
    SwapForeground,
    SwapBackground,
    FallCycle,
    FallFinish,
    Teleport,
    DropIntoSpot,
    MoveOnRoad,
    MoveTornEdge,
    Shuffle,
    PutTogether,
    UpdateChip,
    CreatePassiveBooster,
    BreakBarrier,
    Dismiss,
    DismissSilently,
    DismissGoal,
    SeekerTarget,
    ActivateColorBomb,
    AffectByColorBomb,
    NegativeReaction,
    RadialShake,
    ExplosionWave,
    // of a cell
    LightOut,
    CrashTile,
    HitBlocker,
    RestoreBlocker,
    HitBarrel,
    FallChipOnLily,
    MoveLily,
    MoveLilyTornEdge,
    BlockerSpawn,
    // of the field
    Horizontal,
    Vertical,
    AOEStage1Explosion,
    AOEStage2Explosion,
    TriggeredExplosion,
    FinalCascadeExplosion,
    CreateCombination,
    CombinationAOEAndLine,
    CombinationColorBombAndColorBomb,
    ColorBombTrail,
    ColorBombSplash,
    BoxWithSeekers,
    Seeker,
    SeekerCross,
    GoalChipCollected,
    HiddenObjectCollected,
    CoinCollected,
    DropItemCollected,
    ExtraResourceCollected,
    CollectMovesChip,
    CoinTrail,
    MoveChip,
    JumpOutField,
    SurpriseBoxSpawn,
    ShovelDeleteChip,
    PigExplosion,
    SheepSeeker,
    ChickenMoves,
    HorsePresent,
    CowExplosion,
    WindBlow,
    HitObstacle,
    SpawnFXOnField,
    LevelComplete
};
ENUM(Act, SwapForeground, SwapBackground, FallCycle, FallFinish, Teleport, DropIntoSpot, MoveOnRoad, MoveTornEdge,
    Shuffle, PutTogether, UpdateChip, CreatePassiveBooster, BreakBarrier, Dismiss, DismissSilently, DismissGoal,
    SeekerTarget, ActivateColorBomb, AffectByColorBomb, NegativeReaction, RadialShake, ExplosionWave, LightOut,
    CrashTile, HitBlocker, RestoreBlocker, HitBarrel, FallChipOnLily, MoveLily, MoveLilyTornEdge, BlockerSpawn,
    Horizontal, Vertical, AOEStage1Explosion, AOEStage2Explosion, TriggeredExplosion, FinalCascadeExplosion,
    CreateCombination, CombinationAOEAndLine, CombinationColorBombAndColorBomb, ColorBombTrail, ColorBombSplash,
    BoxWithSeekers, Seeker, SeekerCross, GoalChipCollected, HiddenObjectCollected, CoinCollected, DropItemCollected,
    ExtraResourceCollected, CollectMovesChip, CoinTrail, MoveChip, JumpOutField, SurpriseBoxSpawn, ShovelDeleteChip,
    PigExplosion, SheepSeeker, ChickenMoves, HorsePresent, CowExplosion, WindBlow, HitObstacle, SpawnFXOnField,
    LevelComplete)

struct ChipActor;
struct CellActor;

}

namespace Bramblewick::AnimationQueue {

// What an animation shows. Which of these are set depends on the act: they are the arguments of its request.
struct Shown {
    Match3::Act act{};
    Match3::ChipActor* chipActor = nullptr;  // whose animation it is; neither: the field's
    Match3::CellActor* cellActor = nullptr;
    Match3::Point from, to;  // where it plays; a reaction has only `from`
    Match3::Point between;   // a second start: the middle of `from` and `between` is meant; else equal to `from`
    Match3::BaseChip chip, other;
    int number = 0;  // barrier layers left; spot of the goal; distance of a wave or shake; 1: with spawn animation
    float seconds = 0;
    Wishes::Resource resource{};
    Engine::Vec3 location{0, 0, 0};  // a flight's own target, unless zero
    const char* key = nullptr;
    Match3::Cell cell;  // as it is after the change
    std::vector<Match3::Point> points;
    Match3::HiddenObjectSettings hiddenObject;
    Match3::Obstacle obstacle;
};

}

namespace Bramblewick::Match3 {

// What stands for a chip on the field: its queue and where it is. The picture hangs its own view on it.
struct ChipActor {
    explicit ChipActor(Timeline& timeline) : queue(timeline) {}
    AbstractAnimationQueue queue;
    Point Position;
    BaseChip chip;  // as it looks now
    bool active = true;
    void* picture = nullptr;
};
struct CellActor {
    explicit CellActor(Timeline& timeline) : queue(timeline) {}
    AbstractAnimationQueue queue;
    Point Position;
    void* picture = nullptr;
};

// Whoever draws the field. It decides nothing: it is told what there is, and each step of each animation as it begins
// (Watcher). All of it may be left undrawn.
class FieldPictures : public Watcher {
public:
    virtual void Begin(const Field&) {}
    virtual void CellAdded(CellActor&) {}  // one for each cell, right after Begin
    // A chip has come; it shows at `at`, which may lie above the field. Return what to hang on it.
    virtual void ChipAdded(ChipActor&, Point /*at*/) {}
    virtual void ChipRemoved(ChipActor&) {}  // its last animation is over
    virtual void ChipActive(ChipActor&) {}
    virtual void BarrierAdded(ChipActor&, const Barrier&) {}
    virtual void MoveTimer(ChipActor&, int /*moves*/) {}
    virtual void ColorBottle(ChipActor&, float /*level*/) {}
    virtual void ChipShaking(ChipActor&) {}
    virtual void ChipHinting(ChipActor&) {}
    virtual void MockChipSprites(BaseChip, const char* /*key*/) {}
    virtual void SetShowingGravityState(bool) {}
    virtual void CascadeFinished(const MatchLine& /*possibleMove*/, bool /*shouldOutline*/) {}
    virtual void HideHint() {}  // also before a swap and before the shovel
    virtual void HideField(std::function<void()> onComplete) { onComplete(); }

protected:
    ~FieldPictures() = default;
};

// Runs every request on the queues of chips, cells and field, with the configured timings: the same with a picture and
// without, so that a level ends the same.
class QueuedViewController final : public ViewController {
public:
    QueuedViewController(Timeline& timeline, const AnimationDurationSettings& durations);
    ~QueuedViewController();
    void Initialize(const Field& field, FieldPictures* pictures = nullptr);  // one actor for each chip and cell

    ChipActor* ChipAt(Point p) const { return chips.Contains(p) ? chips[p] : nullptr; }
    CellActor* CellAt(Point p) const { return cells.Contains(p) ? cells[p] : nullptr; }

    bool AllAnimationsFinished() const override { return countAnimation == 0; }
    void StopAllAnimations() override;

    void CreateChip(Point position, BaseChip chip) override;
    void CreateChipForcely(Point position, BaseChip chip) override;
    void SetChipActive(Point position, bool active) override;
    AnimationEvents& Spawn(Point from, Point to, BaseChip chip) override;
    AnimationEvents& UpdateChip(Point position, BaseChip chip, AddDelays delays) override;
    AnimationEvents& CreatePassiveBooster(Point position, BaseChip chip, AddDelays delays) override;
    void AddBarrierToChip(Point position, const Barrier& barrier) override;
    void UpdateMoveTimer(Point position, int moves) override;
    void FillColorBottle(Point position, float level) override;
    void MockChipSprites(ChipType type, ChipBonusType bonus, const char* key) override;
    AnimationEvents& Swap(Point from, Point to, AddDelays delays, bool targetIsEmpty) override;
    AnimationEvents& WrongSwap(Point from, Point to, AddDelays delays, bool targetIsEmpty) override;
    AnimationEvents& Fall(Point from, Point to) override;
    AnimationEvents& FallFinished(Point position) override;
    AnimationEvents& TeleportChip(Point from, Point to) override;
    AnimationEvents& MoveChipOnRoad(Point from, Point to) override;
    AnimationEvents& MoveChipTornEdge(Point from, Point to) override;
    AnimationEvents& Shuffle(Point from, Point to) override;
    AnimationEvents& Shuffle(Point position) override;
    AnimationEvents& MoveChip(BaseChip chip, Point from, Point to, AddDelays delays) override;
    AnimationEvents& JumpOutField(BaseChip chip, Point from, AddDelays delays) override;
    AnimationEvents& DismissChip(Point position, AddDelays delays) override;
    AnimationEvents& DismissChipSilently(Point position, AddDelays delays) override;
    AnimationEvents& DismissGoalChip(Point position, AddDelays delays) override;
    AnimationEvents& PutTogether(Point from, Point to, AddDelays delays) override;
    AnimationEvents& DropIntoSpot(Point from, Point spot) override;
    AnimationEvents& BreakBarrier(Point position, const Barrier& barrier, AddDelays delays) override;
    AnimationEvents& AffectBySeeker(Point position, AddDelays delays) override;
    AnimationEvents& AffectByColorBomb(Point position, AddDelays delays) override;
    AnimationEvents& ActivateColorBomb(Point position, AddDelays delays) override;
    AnimationEvents& NegativeReaction(Point position, AddDelays delays) override;
    void ChipShaking(Point position) override;
    void ChipHinting(Point position) override;
    void Shake(const Point* points, int count) override;
    void ExplosionWave(Point from, AddDelays delays) override;
    void LightOut(Point position) override;
    AnimationEvents& CellBreakCrashTile(Point position, const Cell& cell, AddDelays delays) override;
    AnimationEvents& CellBreakBlocker(Point position, const Cell& cell, AddDelays delays) override;
    AnimationEvents& RestoreBlocker(Point position, const Cell& cell, AddDelays delays) override;
    AnimationEvents& CellHitContainer(Point position, const Cell& cell, AddDelays delays) override;
    AnimationEvents& SpawnBlocker(
        Point position, const Cell& cell, AddDelays delays, bool showSpawnAnim, bool removeChip) override;
    AnimationEvents& MoveLilyOnRoad(Point from, Point to) override;
    AnimationEvents& MoveLilyTornEdge(Point from, Point to) override;
    AnimationEvents& FallChipOnLily(Point position) override;
    AnimationEvents& HitObstacle(const Obstacle& obstacle, AddDelays delays) override;
    AnimationEvents& ActivateHorizontalBonus(Point position, BaseChip bonus, AddDelays delays) override;
    AnimationEvents& ActivateVerticalBonus(Point position, ChipType type, AddDelays delays) override;
    AnimationEvents& ActivateAOEStage1(Point position, ChipType type, AddDelays delays) override;
    AnimationEvents& ActivateAOEStage2(Point position, ChipType type, AddDelays delays) override;
    AnimationEvents& ActivateAOECombo(Point position, ChipType type, AddDelays delays) override;
    AnimationEvents& ActivateDoubleAOE(Point position, ChipType type, AddDelays delays) override;
    AnimationEvents& CombinationAOEAndLine(Point start, BaseChip bomb, AddDelays delays) override;
    AnimationEvents& CombinationColorBombAndColorBomb(Point explosion, Point combination, AddDelays delays) override;
    AnimationEvents& CreateCombination(
        Point from, BaseChip fromChip, Point to, BaseChip toChip, AddDelays delays) override;
    AnimationEvents& LetColorBombTentacle(Point from, Point to, AddDelays delays) override;
    AnimationEvents& LetColorBombTentacle(Point one, Point two, Point to, AddDelays delays) override;
    AnimationEvents& ColorBombSplash(Point one, Point two, float seconds, AddDelays delays) override;
    AnimationEvents& ActivateSeeker(BaseChip chip, Point from, Point to, AddDelays delays) override;
    AnimationEvents& ActivateSeekerCombo(
        BaseChip combo, Point seeker, Point combination, Point target, AddDelays delays) override;
    AnimationEvents& SeekerCross(AddDelays delays, const std::vector<Point>& points) override;
    void BoxWithSeekersExplosion(Point position, ChipType type, AddDelays delays) override;
    AnimationEvents& TriggeredExplosion(Point position) override;
    AnimationEvents& AnimateChipGoalCollected(
        Point position, BaseChip chip, const GoalViewData& data, AddDelays delays) override;
    AnimationEvents& AnimateChipGoalCollectedBetween(
        Point one, Point two, BaseChip chip, int spot, AddDelays delays) override;
    AnimationEvents& AnimateDropItemCollected(Point position, Resource resource, int spot, AddDelays delays) override;
    AnimationEvents& AnimateExtraResourceCollected(
        Point position, Resource resource, int spot, AddDelays delays) override;
    AnimationEvents& CollectHiddenObject(
        const HiddenObjectSettings& object, Resource resource, int spot, AddDelays delays) override;
    AnimationEvents& AnimateMovesChipCollected(Point position, ChipType type, AddDelays delays) override;
    AnimationEvents& AnimateCoinCollected(Point position, AddDelays delays) override;
    AnimationEvents& CoinTrail(Point to, AddDelays delays) override;
    AnimationEvents& CoinTrail(Point from, Point to, AddDelays delays) override;
    AnimationEvents& SurpriseBoxSpawn(Point from, Point to, AddDelays delays) override;
    AnimationEvents& ShowWindBlow(Point begin, Point end) override;
    AnimationEvents& SpawnFXOnField(Point position, const char* poolKey, AddDelays delays) override;
    AnimationEvents& FinalCascadeExplosion(Point center, AddDelays delays) override;
    AnimationEvents& LevelComplete(AddDelays delays) override;
    void SetShowingGravityState(bool show) override;
    void CascadeFinished(const MatchLine& possibleMove, bool shouldOutline) override;
    void HideHint() override;
    void OnFinalCascadeLaunch() override;
    void HideField(std::function<void()> onComplete) override;
    AnimationEvents& ShovelDeleteChip(Point position) override;
    AnimationEvents& PigExplosion(Point center) override;
    AnimationEvents& CowExplosion() override;
    AnimationEvents& SheepSeeker() override;
    AnimationEvents& ChickenMoves() override;
    AnimationEvents& HorsePresent() override;

private:
    template <class T> using Actors = std::vector<std::unique_ptr<T>>;
    ChipActor& Take(Point p, const char* message);      // the one in the slot; throws the message when it is empty
    ChipActor& TakeAway(Point p, const char* message);  // and out of its slot
    CellActor& CellActorAt(Point p, const char* message = "Cell view at position {0} is null");
    ChipActor* AddChipToField(Point p, BaseChip chip, Point at);
    void Return(ChipActor& actor);  // to the pool
    void Land(ChipActor& actor, Point p) {
        actor.Position = p;
        chips[p] = &actor;
        ShowCount(actor, p);
    }
    void ShowCount(ChipActor& actor, Point p);  // on move bombs and bottles: it may have changed on the way
    Animation& Begin(AbstractAnimationQueue& queue, Act act, const Duration& time, Point from, Point to);
    AnimationEvents& OfChip(ChipActor& actor, Act act, const Duration& time, Point from, Point to,
        AbstractAnimationQueue::Push push, int clearsQueueAt = -1);
    AnimationEvents& Remove(ChipActor& actor, Act act, const Duration& time, Point from, Point to,
        AbstractAnimationQueue::Push push, int clearsQueueAt);
    AnimationEvents& OfCell(
        Point p, Act act, const Duration& time, const Cell* cell, AbstractAnimationQueue::Push push);
    AnimationEvents& Carry(Point from, Point to, Act act, const Duration& time);
    AnimationEvents& CarryCell(Point from, Point to, Act act, const Duration& time);
    AnimationEvents& OfFieldWith(Act act, const Duration& time, Point from, Point to, BaseChip chip);
    AnimationEvents& Flight(Act act, const Duration& time, Point from, Point between, BaseChip chip, Resource resource,
        int spot, Engine::Vec3 location);
    Animation& OfField(Act act, const Duration& time, Point from, Point to);
    AnimationEvents& Push(
        Animation& animation, AbstractAnimationQueue::Push push = AbstractAnimationQueue::Push::PushThrough);

    Timeline& timeline;
    const AnimationDurationSettings& durations;
    AbstractAnimationQueue fieldQueue;
    FieldPictures* pictures = nullptr;
    const Field* field = nullptr;
    GridField<ChipActor*> chips;
    GridField<CellActor*> cells;
    Actors<ChipActor> allChips;
    Actors<CellActor> allCells;
    std::vector<ChipActor*> freeChips;
    std::vector<Point> hidden;  // hidden objects still to be collected, by their corner
    int countAnimation = 0;
};

}
