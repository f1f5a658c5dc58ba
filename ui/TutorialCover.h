#pragma once

namespace Bramblewick {

// The overlay of lessons names this in its COMPONENT line: while it shows, the back key asks nobody to leave
// the game.
struct TutorialCover {
    virtual bool IsShowing() const = 0;

protected:
    ~TutorialCover() = default;
};

}
