/*
 * Picks the film for the adventure level being started, by level and pack number together, and
 * drops it if the saga has already taught the same.
 */
#include "events/adventure/ui/AnimatedTutorials.h"
#include "events/adventure/AdventureProgress.h"
#include "framework/core/SagaInfo.h"

namespace Bramblewick::Events {

const AdventureAnimatedTutorialsSettings::AnimatedTutorialSettings* AdventureAnimatedTutorialsSettings::GetTutorial(
    int level, int packNumber) const {
    auto found = std::ranges::find_if(
        animatedTutorials, [&](auto& entry) { return entry.Level == level && entry.PackNumber == packNumber; });
    return found == animatedTutorials.end() ? nullptr : &*found;
}

const Tutorial::AnimatedTutorial* AdventureFilms::OfStartedLevel() {
    auto* film = settings->GetTutorial(progress->Level(), progress->PackNumber());
    // With TaughtIn 20, a player at saga level 20 still gets the film and one at 21 doesn't. An
    // entry that leaves TaughtIn out keeps the largest int32, so its film isn't held back.
    return film && saga->ProceedLevel() <= film->TaughtIn ? film : nullptr;
}

}
