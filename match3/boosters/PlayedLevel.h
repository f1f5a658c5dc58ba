#pragma once
#include "engine/base/Event.h"
#include <memory>

namespace Bramblewick::Match3 {

enum class DifficultyLevel : std::int8_t;
struct Match3Level;

// What is being played. The saga and a live event each have their own first level, hard levels and lives: nobody looks
// up the number of a level without asking whose it is. Whose lives it costs, Match3LivesController knows.
//     Offered<PlayedLevel> match3{this};
struct PlayedLevel {
    Engine::Event<> OnLevelStarted;  // the first move

    // The one record of the level that is played, or nullptr. Nobody else writes it.
    virtual std::shared_ptr<Match3Level> StartedLevel() const = 0;
    virtual bool IsSagaLevel() const = 0;  // or a live event's; also before it starts
    virtual DifficultyLevel LevelDifficulty() const = 0;
    virtual int Attempts() const = 0;  // before this one at the same level

protected:
    ~PlayedLevel() = default;
};

}
