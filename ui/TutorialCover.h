#pragma once

namespace Bramblewick {

// The overlay of lessons names this in its COMPONENT line: while it shows, the back key asks nobody to leave
// the game.
struct TutorialCover {
    virtual bool IsShowing() const = 0;
    virtual void StepAside(bool aside) = 0;  // while the game is paused it is neither seen nor felt

    // Tag of a button that is also to be had while a lesson waits, for its time or for a move.
    static constexpr const char* alwaysInReach = "AlwaysInReach";

protected:
    ~TutorialCover() = default;
};

}
