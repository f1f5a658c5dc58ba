#pragma once
#include "engine/base/Object.h"
#include <cstdint>
#include <string>

namespace Bramblewick::Match3 { struct LevelSettings; }

namespace Bramblewick::Match3::View {

// What is to be played when the scene "Match" has loaded. Whoever starts a level sets it first.
struct LevelChoice : Engine::Object {
    int level = 1;                              // from 1
    std::uint64_t seed = 0;                     // 0: another one each time
    std::string skin;                           // of the farm or event that the player comes from
    std::shared_ptr<const LevelSettings> settings;              // instead of the level's file
    void Set(int number, std::uint64_t levelSeed) { level = number; seed = levelSeed; }
};

}
