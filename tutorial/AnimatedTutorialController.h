#pragma once
#include "framework/core/Offered.h"
#include "framework/persistence/Storage.h"

namespace Bramblewick {
class UiManager;
}

namespace Bramblewick::Tutorial {

// A short film that explains a level of the live event: the data of the window "AnimatedTutorialWindow".
struct AnimatedTutorial {
    std::string Identifier;
    std::string Template;  // what the window shows
};

// Offered by the live event.
struct AnimatedTutorialSource {
    virtual const AnimatedTutorial* OfStartedLevel() = 0;  // nullptr: the level has none

protected:
    ~AnimatedTutorialSource() = default;
};

// Shows each film once for each player.
class AnimatedTutorialController : public Object {
public:
    void BeginLevel() { isInProgress = false; }  // whatever became of the film of the one before
    void ShowTutorial();                         // of the started level, if there is one that hasn't been shown
    bool IsShowingTutorial() const { return isInProgress; }
    bool IsDone(const std::string& identifier) const;
    void SetDone(const std::string& identifier);

private:
    Dependency<UiManager> uiManager{this};
    Dependency<CloudStorage> storage{this};
    Offered<AnimatedTutorialSource> tutorials{this};
    bool isInProgress = false;
};

}
