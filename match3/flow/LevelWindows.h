#pragma once
#include "framework/core/Callback.h"
#include "match3/boosters/BoosterEscalationSetting.h"
#include "match3/model/Goals.h"

// What the windows around a level are opened with. They stand in match3/view/windows.
namespace Bramblewick::Match3 {

struct StartLevelWindowData {     // "Match3StartLevelWindow"
    bool afterLose = false;       // opened again after a lost level
    bool infinityHearts = false;  // lives are endless for now
};

struct HelpBoosterWindowData {  // "Match3HelpBoosterWindow"
    Match3::BoosterType BoosterType = Match3::BoosterType::None;
    int Count = 0;                                            // in the pack that is sold when none is owned
    int Price = 0;                                            // of it, in diamonds
    Callback<Match3::BoosterType, Callback<>> SelectBooster;  // calls back once it is taken along
};

struct NoLivesWindowData {         // "Match3NoLivesWindow"
    int Price = 0;                 // diamonds for all lives
    Callback<Callback<>> OnBuy{};  // calls back once they are there
    bool IsAdventure = false;      // an event's own lives
};

struct VictoryWindowData {     // "Match3VictoryWindow"
    int Coins = 0, Stars = 0;  // extra diamonds included
    BoosterType Booster = BoosterType::None;
    int BoosterCount = 0;
};

struct PlayOnWindowData {  // "Match3PlayOn"
    BoosterEscalationPack Pack;
    std::vector<LevelGoal> Goals;     // as they stand
    Callback<Callback<>> OnBuy = {};  // calls back once the level goes on; ends with the level, and the offer with it
};

}
