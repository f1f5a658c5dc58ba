#pragma once
#include "framework/core/BaseSettingsAsset.h"
#include "framework/core/Reference.h"
#include "tutorial/AnimatedTutorialController.h"
#include <limits>

namespace Bramblewick {
struct SagaInfo;
}
namespace Bramblewick::Events {

class AdventureProgress;

// Which levels of the adventure begin with a film: GameDesign/AdventureAnimatedTutorials.json.
class AdventureAnimatedTutorialsSettings : public BaseSettingsAsset {
public:
    struct AnimatedTutorialSettings : Tutorial::AnimatedTutorial {
        std::int32_t Level = 0, PackNumber = 0;
        // The saga's level that teaches the same: who has won it needs no film.
        std::int32_t TaughtIn = std::numeric_limits<std::int32_t>::max();
        REFLECT(Identifier, Template, Level, PackNumber, TaughtIn)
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
    Dependency<SagaInfo> saga{this};
};

}
