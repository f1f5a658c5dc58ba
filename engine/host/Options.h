// What the program can be told on its command line.
#pragma once
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>

namespace Engine {

struct Options {
    std::string scene;                  // the scene to start with; empty: the game's first
    std::optional<int> level;           // start at this level, counted from 1
    std::optional<std::uint64_t> seed;  // of the game's random source; unset: a new one each time
    std::optional<int> frames;          // stop after so many frames of exactly 1/60 s, as fast as they go
    std::string screenshot;             // a PNG file for the last frame
    int width = 0, height = 0;          // of the picture, in pixels; 0: what suits the screen
    bool headless = false;              // no window and no sound
    std::string data;                   // the folder of saves; empty: the player's own
    std::string server;                 // the game server's URL; empty: what the settings say
    bool developer = false;             // the developers' settings on top of the players'
    bool help = false;
};

struct OptionsError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Both "--size 1080x1920" and "--size=1080x1920" are understood. Throws OptionsError.
Options ParseOptions(int count, const char* const* arguments);

// For main: answers --help, and explains a mistake on one line. Ends the program in both cases, with
// status 0 and 2.
Options ParseOptionsOrExit(int count, const char* const* arguments);

std::string OptionsHelp();

}
