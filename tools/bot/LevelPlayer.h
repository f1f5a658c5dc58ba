#pragma once
#include "match3/model/LevelSettings.h"
#include "match3/model/Match3Settings.h"

// Plays whole levels without a picture, as a player would: one move after another through the level's controller.
namespace Bramblewick::LevelBot {

using namespace Match3;

enum class Player : std::uint8_t {
    Best,      // what a player with an eye for the goals would do, one move ahead
    Boosted,   // the same with every booster of the start window that the level allows
    Newcomer,  // follows the level's lesson, then has an eye for the goals at every other move
    Random     // any move at all: somebody who only sees what matches
};

struct Play {
    bool won = false;
    int moves = 0, movesLeft = 0;  // left: when the last goal was reached, before they turn into bonuses
    int longestCascade = 0, shuffles = 0;
    long ticks = 0;
    double emptyCells = 0;       // without a chip or blocker, on average over the moments when the player may move
    std::uint64_t checksum = 0;  // of the final state and the way there
    std::string fault;           // empty: the rules held. What got stuck, threw, or was left standing
};

// The same level, player and seed give the same play, on any thread. Number 0: not of the saga, so without its lesson.
Play PlayLevel(const StageHolder& level, int number, const Match3Assets& assets, Player player, std::uint64_t seed);

// What such a player is meant to win of 100 plays; nothing for those who don't always look.
std::optional<int> MeantToWin(const LevelSettings& level, Player player);
// Whether so many plays tell that the level isn't as hard as it is meant to be.
bool IsOff(double won, int meant, std::size_t plays);

struct NumberedLevel {
    int number;
    StageHolder level;
};
// The levels of a folder in their order, from the first number to the last. Throws what is wrong with any of them.
std::vector<NumberedLevel> ReadLevels(const std::string& folder, int first = 0, int last = 1000000);

}
