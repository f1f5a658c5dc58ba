#pragma once
#include "match3/mechanics/BlockerRecoverMechanic.h"
#include "match3/mechanics/BonusChipMechanic.h"
#include "match3/mechanics/BushSpawnMechanic.h"
#include "match3/mechanics/CascadeCounter.h"
#include "match3/mechanics/CreateBonusMechanic.h"
#include "match3/mechanics/FallMechanic.h"
#include "match3/mechanics/FieldGenerator.h"
#include "match3/mechanics/PossibleMoves.h"
#include "match3/mechanics/RoadMechanic.h"
#include "match3/mechanics/ShuffleMechanic.h"
#include "match3/mechanics/SpawnMechanic.h"
#include "match3/mechanics/SwapMechanic.h"
#include "match3/mechanics/TeleportMechanic.h"
#include "match3/mechanics/TriggerMechanic.h"
#include "match3/mechanics/WindMechanic.h"

namespace Bramblewick::Match3 {

// Owns the mechanics of a level and fixes their order within a tick. Two locks stop them, or the player's swaps, while
// something special plays.
class FieldController {
public:
    explicit FieldController(Level& level);

    bool MechanicsLocked = false, SwapLocked = false, MatchesBlocked = false;

    // ---- the steps of a tick, in this order ----
    void CheckTimers(Field::News& news) {
        if (news.timers)
            news.outdated |= bonuses.UpdateTimers();
    }
    bool CheckMatches(Field::News& news);
    void LookAgain() { wasBusy = 1; }  // nobody has searched for a while: the next tick does, whatever it sees
    void CountDestroyedChips() {
        if (!MechanicsLocked)
            cascade.Process();
    }
    void FallChips(Field::News& news);  // teleports, gravity, exits, spawners, landings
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
    unsigned wasBusy = 0;  // what the last tick saw
};

}
