#pragma once
#include "match3/model/Duration.h"

namespace Bramblewick::Match3 {

using AnimationQueue::Duration;
using AnimationQueue::Steps;

// How long every animation of a level takes, for the rules and for the picture alike, as
// assets/resources/View/AnimationDurationSettings.json says. The numbers of steps are fixed by what each animation
// does; Check tells which value breaks that.
struct ChipAnimationsDuration {
    Duration swap;
    Duration fallOneCell;  // one tick: chips fall at an even speed
    Duration fallThroughTeleport;
    Duration fallFinishing;
    Duration moveOnRoad;
    Duration moveTornEdge;
    Duration dismiss;
    Duration dismissGoal;
    Duration putTogether;
    Duration shuffle;
    Duration updateChip;
    Duration radialShake;
    Duration explosionWave;
    Duration jumpOutFromField;
    Duration negativeReaction;
    REFLECT(swap, fallOneCell, fallThroughTeleport, fallFinishing, moveOnRoad, moveTornEdge, dismiss, dismissGoal,
        putTogether, shuffle, updateChip, radialShake, explosionWave, jumpOutFromField, negativeReaction)
};
struct CellAnimationsDuration {
    Duration lightOut;
    Duration breakCrashTile;
    Duration breakBlocker;
    Duration updateContainer;
    Duration fallChipOnLily;
    Duration blockerSpawn;
    REFLECT(lightOut, breakCrashTile, breakBlocker, updateContainer, fallChipOnLily, blockerSpawn)
};
struct FieldAnimationsDurations {
    Duration moveChip;
    Duration createCombination;
    Duration totalGravity;
    Duration lineBonus;
    Duration bombBonus;
    Duration bombActivatedBonus;
    Duration seeker;
    Duration boxWithSeekers;
    Duration colorBombTentacle;
    Duration combinationBombAndLine;
    Duration combinationColorBombs;
    Duration finalCascadeExplosion;
    Duration coinTrail;
    Duration levelCompleteMessage;
    Duration obstacleHit;
    Duration triggeredExplosion;
    Duration windBlow;
    Duration surpriseBoxSpawn;
    Duration seekerCross;
    REFLECT(moveChip, createCombination, totalGravity, lineBonus, bombBonus, bombActivatedBonus, seeker, boxWithSeekers,
        colorBombTentacle, combinationBombAndLine, combinationColorBombs, finalCascadeExplosion, coinTrail,
        levelCompleteMessage, obstacleHit, triggeredExplosion, windBlow, surpriseBoxSpawn, seekerCross)
};
struct GoalAnimationsDurations {
    Duration chipCollected;
    Duration hiddenObjectCollected;
    Duration dropItemCollected;
    Duration movesChipCollected;
    Duration extraResourceCollected;
    REFLECT(chipCollected, hiddenObjectCollected, dropItemCollected, movesChipCollected, extraResourceCollected)
};
struct BoosterAnimationDurations {
    float passiveBoosterSpawn = 0;
    Duration shovelDeleteChip;
    Duration spawnPassiveBooster;
    REFLECT(passiveBoosterSpawn, shovelDeleteChip, spawnPassiveBooster)
};

struct AnimationDurationSettings {
    Duration explosion;           // the travel of an explosion's front: one step for each cell
    int bombActivationDelay = 0;  // seconds until two area bombs are over
    Duration shufflePhrase;
    float coinsPanelAppearance = 0;
    ChipAnimationsDuration chips;
    CellAnimationsDuration cells;
    FieldAnimationsDurations field;
    GoalAnimationsDurations goals;
    BoosterAnimationDurations boosters;
    Duration GoalPanelShow;
    Duration PigExplosionBooster;
    Duration SheepSeekerBooster;
    Duration ChickenMovesBooster;
    Duration HorsePresentBooster;
    Duration CowExplosionBooster;
    REFLECT(explosion, bombActivationDelay, shufflePhrase, coinsPanelAppearance, chips, cells, field, goals, boosters,
        GoalPanelShow, PigExplosionBooster, SheepSeekerBooster, ChickenMovesBooster, HorsePresentBooster,
        CowExplosionBooster)

    // A time that begins when the explosion's front has travelled delayBefore cells, and lasts until it has gone
    // delayAfter further.
    Duration AddExplosionTime(const Duration& time, int delayBefore, int delayAfter) const {
        float cell = explosion.Total();
        return time.AddBounds(explosion.Before + cell * float(delayBefore), explosion.After + cell * float(delayAfter));
    }
    void Check() const;  // throws std::runtime_error naming each value with a wrong number of steps
};

}
