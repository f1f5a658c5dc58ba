#pragma once
#include "kinds/BoosterType.h"
#include "match3/model/Point.h"
#include <variant>

namespace Bramblewick::Tutorial {

using Match3::BoosterType;
using Match3::Point;

// What a lesson in a level can do, one step after the other. Cells are (row, column). All but Wait and Clean speak.
struct Swap {  // leads the finger from cell to cell, and lets nothing else be touched
    Point from, to;
    std::vector<Point> chips{};  // that will match, where they lie before it; none: a bonus is moved, and goes off
    std::vector<Point> also{};   // more cells to light
};
struct Tap {  // sets a bonus off by a double tap
    Point at;
    std::vector<Point> also{};
};
struct Look {  // lights a rectangle of cells until the player taps
    Point first, last;
};
struct LookAtHud {  // lights what has this name in the level's HUD
    const char* name;
    bool isRound = false;
};
struct TakeBooster {  // makes its next use free, and leads the finger to its slot
    BoosterType type;
    const char* slot;
};
struct UseBooster {  // with the booster that was taken
    Point at;
};
struct Say {               // words, until the player taps
    float height = 0.25f;  // of the screen's
};
struct Wait {             // after a move: holds the fingers until the board rests
    bool slowly = false;  // so that its effect can be watched
};
struct Clean {};  // gives the board back

struct MatchStep {
    std::variant<Swap, Tap, Look, LookAtHud, TakeBooster, UseBooster, Say, Wait, Clean> what;
    const char* trigger = "";  // empty: the block's key, "_" and the step's index
    const char* text = "";     // key of its words; empty: as the trigger
};

// A lesson in a level of the saga. When each step begins is written in assets/resources/triggers/BLOCK.json.
struct MatchLesson {
    int level;  // 0: in any
    const char* block;
    std::vector<MatchStep> steps;
    float delay = 2.5f;  // seconds before the first step: the level presents itself
};

const std::vector<MatchLesson>& MatchLessons();

}
