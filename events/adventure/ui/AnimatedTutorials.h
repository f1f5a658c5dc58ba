#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Reference.h"
#include "tutorial/AnimatedTutorialController.h"

namespace Bramblewick::Events {

class AdventureProgress;

// Which levels of the adventure begin with a film: GameDesign/AdventureAnimatedTutorials.json.
class AdventureAnimatedTutorialsSettings : public BaseSettingsAsset {
public:
    struct AnimatedTutorialSettings : Tutorial::AnimatedTutorial {
        std::int32_t Level = 0, PackNumber = 0;
        REFLECT(Identifier, Template, Level, PackNumber)
    };
    std::vector<AnimatedTutorialSettings> animatedTutorials;
    REFLECT(animatedTutorials)
    const AnimatedTutorialSettings* GetTutorial(int level, int packNumber) const;  // nullptr: there is none
};

class AdventureFilms : public Object, public Tutorial::AnimatedTutorialSource {
public:
    const Tutorial::AnimatedTutorial* OfStartedLevel() override;

private:
    Reference<AdventureAnimatedTutorialsSettings> settings{this};
    Dependency<AdventureProgress> progress{this};
};

}
