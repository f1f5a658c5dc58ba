#pragma once
#include "engine/base/Event.h"
#include <memory>

namespace Bramblewick::Match3 {

struct Match3Level;

// What boosters need to know of the level that is played. The game around the levels offers it:
//     Offered<PlayedLevel> match3{this};
struct PlayedLevel {
    Event<> OnLevelStarted;  // the first move

    // The one record of the level that is played, or nullptr. Nobody else writes it.
    virtual std::shared_ptr<Match3Level> StartedLevel() const = 0;
    virtual int Attempts() const = 0;  // before this one at the same level

protected:
    ~PlayedLevel() = default;
};

}
