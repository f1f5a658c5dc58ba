#pragma once

// The sorting orders of the field, from back to front. Each layer has room for ten steps and more.
// Templates have these numbers written out: only `step` is used here.
namespace Bramblewick::Match3::View::Order {

inline constexpr int step = 10;  // how far a chip is raised that passes in front of its neighbours
inline constexpr int background = -1000, water = -100, cells = 0, hiddenObjects = 20, crashTiles = 40, tray = 60,
                     portals = 80,
                     chips = 100,                                  // a chip's parts: 100 to 119
    barriers = 120, blockers = 140, obstacles = 160, marks = 180,  // hints, the frame of the chosen chip
    effects = 300, flying = 500;                                   // light and splinters; what leaves the field

}
