#include "engine/time/Scheduler.h"
#include "engine/scene/World.h"
#include <algorithm>
#include <cmath>

namespace Engine {

// ---- Clocks ----
void Scheduler::BeginFrame(double seconds) {
    ++frame;
    realDelta = float(seconds);
    delta = float(seconds * scale);
    realEnd = real + seconds;
    scaledEnd = scaled + seconds * scale;
    fixedOwed += seconds * scale;
}

int Scheduler::TakeFixedSteps() {
    int steps = int(fixedOwed / fixedStep + 1e-6);
    fixedOwed = std::max(0.0, fixedOwed - steps * double(fixedStep));
    return std::min(steps, 10);  // after a long stall the rest is dropped
}

void Scheduler::RunAll(std::vector<RoutineHandle>& list) {
    for (auto& run : std::exchange(list, {}))
        run->Continue();
}

void Scheduler::RunFixed() { RunAll(nextFixed); }
void Scheduler::RunEndOfFrame() { RunAll(endOfFrame); }

void Scheduler::RunQueue(Queue& queue, double& clock, double end) {
    while (!queue.empty() && queue.top().time <= end + 1e-9) {
        auto next = queue.top();
        queue.pop();
        clock = std::max(clock, next.time);
        next.run->Continue();
    }
    clock = end;
}

void Scheduler::RunDue() {
    RunAll(nextFrame);
    RunQueue(scaledDue, scaled, scaledEnd);
    RunQueue(realDue, real, realEnd);
    for (auto& run : std::exchange(polled, {})) {
        if (run->stopped)
            continue;
        bool due;
        try {
            due = run->test();
        } catch (...) {
            world.journal.Exception("routine", std::current_exception());
            run->failed = true;
            run->Stop();
            continue;
        }
        if (due)
            run->Continue();
        else
            polled.push_back(std::move(run));
    }
}

}
