#pragma once
#include "framework/core/Callback.h"

namespace Bramblewick {

// Offered by the match-3 levels: what the saga's progress has to say to them.
struct LevelStarter {
    virtual int MaxProceedLevel() const = 0;  // reached when every level has been won
    // Begins it, with the start window first if wanted. onVictory runs once, at the moment of the win.
    virtual void StartSagaLevel(int number, bool isShowDialog, Callback<> onVictory) = 0;

protected:
    ~LevelStarter() = default;
};

}
