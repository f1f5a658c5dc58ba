#include "events/adventure/ui/AnimatedTutorials.h"
#include "events/adventure/AdventureProgress.h"

namespace Bramblewick::Events {

const AdventureAnimatedTutorialsSettings::AnimatedTutorialSettings* AdventureAnimatedTutorialsSettings::GetTutorial(
    int level, int packNumber) const {
    auto found = std::ranges::find_if(
        animatedTutorials, [&](auto& entry) { return entry.Level == level && entry.PackNumber == packNumber; });
    return found == animatedTutorials.end() ? nullptr : &*found;
}

const Tutorial::AnimatedTutorial* AdventureFilms::OfStartedLevel() {
    return settings->GetTutorial(progress->Level(), progress->PackNumber());
}

}
