#pragma once
#include "match3/model/Duration.h"

namespace Bramblewick::Match3 {

using AnimationQueue::Duration;
using AnimationQueue::Steps;

// How long every animation of a level takes, for the rules and for the picture alike. The numbers of steps are fixed by
// what each animation does; Check tells which value breaks that. These are the built-in values; the asset may set
// others.
struct ChipAnimationsDuration {
    Duration swap{0, {0.1f, 0.1f}, 0};
    Duration fallOneCell{0, {0.1f}, 0};  // one tick: chips fall at an even speed
    Duration fallThroughTeleport{0, {0.1f, 0.1f}, 0};
    Duration fallFinishing{0, {0.1f}, 0};
    Duration moveOnRoad{0, {0.3f}, 0};
    Duration moveTornEdge{0, {0.1f, 0.1f, 0.1f}, 0};
    Duration dismiss{0, {0.15f, 0.1f}, 0};
    Duration dismissGoal{0, {0.1f}, 0};
    Duration putTogether{0, {0.15f}, 0};
    Duration shuffle{0, {0.1f, 0.1f, 0.35f}, 0};
    Duration updateChip{0, {0.2f}, 0};
    Duration radialShake{0, {0.15f}, 0};
    Duration explosionWave{0, {0.15f}, 0};
    Duration jumpOutFromField{0, {1.0f}, 0};
    Duration negativeReaction{0, {0.3f}, 0};
    REFLECT(swap, fallOneCell, fallThroughTeleport, fallFinishing, moveOnRoad, moveTornEdge, dismiss, dismissGoal,
        putTogether, shuffle, updateChip, radialShake, explosionWave, jumpOutFromField, negativeReaction)
};
struct CellAnimationsDuration {
    Duration lightOut{0, {0.3f}, 0};
    Duration breakCrashTile{0, {0.1f, 0.2f}, 0};
    Duration breakBlocker{0, {0.1f, 0.25f}, 0};
    Duration updateContainer{0, {0.25f}, 0};
    Duration fallChipOnLily{0, {0.2f}, 0};
    Duration blockerSpawn{0, {0.3f}, 0};
    REFLECT(lightOut, breakCrashTile, breakBlocker, updateContainer, fallChipOnLily, blockerSpawn)
};
struct FieldAnimationsDurations {
    Duration moveChip{0, {0.05f, 0.4f, 0.05f}, 0};
    Duration createCombination{0, {0.05f, 0.2f, 0.15f}, 0};
    Duration totalGravity{0, {0.25f}, 0};
    Duration lineBonus{0, {0.4f}, 0};
    Duration bombBonus{0, {0.4f}, 0};
    Duration bombActivatedBonus{0, {0.5f}, 0};
    Duration seeker{0, {0.2f, 0.7f, 0.25f, 0.05f}, 0};
    Duration boxWithSeekers{0, {0.4f}, 0};
    Duration colorBombTentacle{0, {0.05f, 0.1f, 0.1f, 0.15f, 0.1f, 0.05f}, 0};
    Duration combinationBombAndLine{0, {0.2f, 0.1f, 0.25f, 0.2f, 0.25f}, 0};
    Duration combinationColorBombs{0, {0.3f, 0.5f, 0.2f}, 0};
    Duration finalCascadeExplosion{0, {0.4f}, 0};
    Duration coinTrail{0, {0.4f, 0.3f}, 0};
    Duration levelCompleteMessage{0, {1.5f}, 0};
    Duration obstacleHit{0, {0.3f}, 0};
    Duration triggeredExplosion{0, {0.3f}, 0};
    Duration windBlow{0, {0.8f}, 0};
    Duration surpriseBoxSpawn{0, {0.4f, 0.4f}, 0};
    Duration seekerCross{0, {0.25f}, 0};
    REFLECT(moveChip, createCombination, totalGravity, lineBonus, bombBonus, bombActivatedBonus, seeker, boxWithSeekers,
        colorBombTentacle, combinationBombAndLine, combinationColorBombs, finalCascadeExplosion, coinTrail,
        levelCompleteMessage, obstacleHit, triggeredExplosion, windBlow, surpriseBoxSpawn, seekerCross)
};
struct GoalAnimationsDurations {
    Duration chipCollected{0, {0.6f}, 0};
    Duration hiddenObjectCollected{0, {0.1f, 0.3f, 0.3f, 0.6f, 0.1f}, 0};
    Duration dropItemCollected{0, {0.4f, 0.4f, 0.5f}, 0};
    Duration movesChipCollected{0, {0.6f, 0.4f}, 0};
    Duration extraResourceCollected{0, {0.4f, 0.4f, 0.5f}, 0};
    REFLECT(chipCollected, hiddenObjectCollected, dropItemCollected, movesChipCollected, extraResourceCollected)
};
struct BoosterAnimationDurations {
    float passiveBoosterSpawn = 1;
    Duration shovelDeleteChip{0, {0.4f, 0.3f}, 0};
    Duration spawnPassiveBooster{0, {0.5f}, 0};
    REFLECT(passiveBoosterSpawn, shovelDeleteChip, spawnPassiveBooster)
};

struct AnimationDurationSettings {
    Duration explosion{0, {0.04f}, 0};  // the travel of an explosion's front: one step for each cell
    int bombActivationDelay = 1;        // seconds until two area bombs are over
    Duration shufflePhrase{0, {1.2f}, 0};
    float coinsPanelAppearance = 0.4f;
    ChipAnimationsDuration chips;
    CellAnimationsDuration cells;
    FieldAnimationsDurations field;
    GoalAnimationsDurations goals;
    BoosterAnimationDurations boosters;
    Duration GoalPanelShow{0, {2.0f}, 0};
    Duration PigExplosionBooster{0, {1.0f, 0.3f, 0.6f}, 0};
    Duration SheepSeekerBooster{0, {1.2f}, 0};
    Duration ChickenMovesBooster{0, {1.6f, 1.4f, 0.3f}, 0};
    Duration HorsePresentBooster{0, {1.2f}, 0};
    Duration CowExplosionBooster{0, {0.8f, 0.6f}, 0};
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
