#pragma once
#include "match3/model/AnimationQueue.h"
#include "match3/model/Cell.h"
#include "match3/model/Goals.h"
#include "match3/model/HiddenObject.h"
#include "match3/model/Match.h"

// What whoever draws the field is told: which chips and cells there are, and which animations they play.

namespace Bramblewick::Match3 {

using namespace AnimationQueue;

class Field;

// Every kind of animation. A chip, a cell or the field runs it.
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
    JumpScreen,
    SurpriseBoxSpawn,
    ShovelDeleteChip,
    BringBooster,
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
    ExtraResourceCollected, CollectMovesChip, CoinTrail, MoveChip, JumpOutField, JumpScreen, SurpriseBoxSpawn,
    ShovelDeleteChip, BringBooster, PigExplosion, SheepSeeker, ChickenMoves, HorsePresent, CowExplosion, WindBlow,
    HitObstacle, SpawnFXOnField, LevelComplete)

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
    // A chip has come; it shows at `at`, which may lie above the field. Its picture goes into the actor.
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

}
