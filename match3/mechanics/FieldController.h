#pragma once
#include "match3/mechanics/FieldMechanics.h"

namespace Bramblewick::Match3 {

// Owns the mechanics of a level and fixes their order within a tick. Two locks stop them, or the player's swaps, while
// something special plays.
class FieldController {
public:
    explicit FieldController(Level& level);

    bool MechanicsLocked = false, SwapLocked = false, MatchesBlocked = false;

    // ---- the steps of a tick, in this order ----
    void CheckTimers(const Field::News& news) {
        if (news.waiting || news.unsteady)
            bonuses.UpdateTimers();
    }
    bool CheckMatches(const Field::News& news);
    void CountDestroyedChips() {
        if (!MechanicsLocked)
            cascade.Process();
    }
    void FallChips();  // teleports, gravity, exits, spawners, landings
    void ProcessShiftingMechanics() {
        road.Process();
        wind.Process();
    }
    void OnFieldIdle();  // move bombs, bushes, healing lilies

    // ---- moves ----
    void TrySwap(Point from, Point to) {
        if (!MechanicsLocked && !SwapLocked)
            swap.Process(from, to);
    }
    void NotifySwap(Point from, Point to);
    bool HasMatches() const { return !MechanicsLocked && createBonus.HasMatches(); }
    ShuffleResult ShuffleChips() { return MechanicsLocked ? ShuffleResult::None : shuffle.DoProcess(); }

    PossibleMoveCalculator possibleMoves;
    FieldGenerator generator;
    SwapMechanic swap;
    CreateBonusMechanic createBonus;
    BonusChipMechanic bonuses;
    CascadeCounter cascade;
    FallMechanic fall;
    TeleportMechanic teleports;
    SpawnMechanic spawns;
    ShuffleMechanic shuffle;
    RoadMechanic road;
    WindMechanic wind;
    TriggerMechanic triggers;
    BushSpawnMechanic bushes, transparentBushes;
    BlockerRecoverMechanic recovery;

private:
    Level& level;
    bool wasUnsteady = true;
};

}
