#pragma once
#include "framework/link/TimerManager.h"
#include <vector>

namespace Bramblewick::Match3 {

// Of the missing lives, as they end. The manager lets none run longer than it was meant to: so whatever the clock did,
// the next life is at most one period away.
inline void LimitLifeTimers(const std::vector<std::shared_ptr<Lodestar::TimerData>>& running, int secondsForOne) {
    int periods = 0;
    for (auto& timer : running) {
        timer->definedTimeSpan = std::chrono::seconds(secondsForOne) * ++periods;
        timer->KeepLength();
    }
}

}
