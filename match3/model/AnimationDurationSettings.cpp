#include "match3/model/AnimationDurationSettings.h"
#include <stdexcept>
#include <string>

namespace Bramblewick::Match3 {

void AnimationDurationSettings::Check() const {
    std::string faults;
    auto has = [&](const char* name, const Duration& d, int steps) {
        if (d.Durations.size() != steps)
            faults += std::string(name) + ": " + std::to_string(d.Durations.size()) + " steps, but its animation has " +
                std::to_string(steps) + "\n";
    };
    has("chips.swap", chips.swap, 2);
    has("chips.dismiss", chips.dismiss, 2);
    has("chips.fallThroughTeleport", chips.fallThroughTeleport, 2);
    has("chips.shuffle", chips.shuffle, 3);
    has("chips.moveTornEdge", chips.moveTornEdge, 3);
    has("chips.putTogether", chips.putTogether, 1);
    has("chips.dismissGoal", chips.dismissGoal, 1);
    has("chips.fallFinishing", chips.fallFinishing, 1);
    has("chips.jumpOutFromField", chips.jumpOutFromField, 1);
    has("chips.negativeReaction", chips.negativeReaction, 1);
    has("chips.updateChip", chips.updateChip, 1);
    has("cells.breakCrashTile", cells.breakCrashTile, 2);
    has("cells.breakBlocker", cells.breakBlocker, 2);
    has("cells.updateContainer", cells.updateContainer, 1);
    has("cells.fallChipOnLily", cells.fallChipOnLily, 1);
    has("cells.blockerSpawn", cells.blockerSpawn, 1);
    has("field.moveChip", field.moveChip, 3);
    has("field.createCombination", field.createCombination, 3);
    has("field.totalGravity", field.totalGravity, 1);
    has("field.lineBonus", field.lineBonus, 1);
    has("field.seeker", field.seeker, 4);
    has("field.boxWithSeekers", field.boxWithSeekers, 1);
    has("field.colorBombTentacle", field.colorBombTentacle, 6);
    has("field.combinationBombAndLine", field.combinationBombAndLine, 5);
    has("field.combinationColorBombs", field.combinationColorBombs, 3);
    has("field.finalCascadeExplosion", field.finalCascadeExplosion, 1);
    has("field.coinTrail", field.coinTrail, 2);
    has("field.levelCompleteMessage", field.levelCompleteMessage, 1);
    has("field.obstacleHit", field.obstacleHit, 1);
    has("field.triggeredExplosion", field.triggeredExplosion, 1);
    has("field.windBlow", field.windBlow, 1);
    has("field.surpriseBoxSpawn", field.surpriseBoxSpawn, 2);
    has("field.seekerCross", field.seekerCross, 1);
    has("goals.chipCollected", goals.chipCollected, 1);
    has("goals.hiddenObjectCollected", goals.hiddenObjectCollected, 5);
    has("goals.dropItemCollected", goals.dropItemCollected, 3);
    has("goals.movesChipCollected", goals.movesChipCollected, 2);
    has("goals.extraResourceCollected", goals.extraResourceCollected, 3);
    has("boosters.shovelDeleteChip", boosters.shovelDeleteChip, 2);
    has("PigExplosionBooster", PigExplosionBooster, 3);
    has("SheepSeekerBooster", SheepSeekerBooster, 1);
    has("ChickenMovesBooster", ChickenMovesBooster, 3);
    has("HorsePresentBooster", HorsePresentBooster, 1);
    has("CowExplosionBooster", CowExplosionBooster, 2);
    has("explosion", explosion, 1);
    has("shufflePhrase", shufflePhrase, 1);
    has("GoalPanelShow", GoalPanelShow, 1);
    has("chips.fallOneCell", chips.fallOneCell, 1);
    has("chips.moveOnRoad", chips.moveOnRoad, 1);
    has("chips.radialShake", chips.radialShake, 1);
    has("chips.explosionWave", chips.explosionWave, 1);
    has("cells.lightOut", cells.lightOut, 1);
    has("field.bombBonus", field.bombBonus, 1);
    has("field.bombActivatedBonus", field.bombActivatedBonus, 1);
    has("boosters.spawnPassiveBooster", boosters.spawnPassiveBooster, 1);
    if (chips.fallOneCell.Total() <= 0)
        faults += "chips.fallOneCell: a fall must take some time\n";
    if (!faults.empty())
        throw std::runtime_error("animation durations:\n" + faults);
}

}
