#pragma once
#include "engine/time/Routine.h"
#include <queue>

namespace Engine {

// The clocks of a world and what waits on them. What waits costs nothing until it is due.
class Scheduler {
public:
    explicit Scheduler(World& w) : world(w) {}

    double Now() const { return scaled; }  // game time in seconds
    double RealNow() const { return real; }
    double FrameEnd() const { return scaledEnd; }  // what Now() will be when this frame's routines have run
    double RealFrameEnd() const { return realEnd; }
    float DeltaTime() const { return delta; }  // of this frame, scaled
    float RealDeltaTime() const { return realDelta; }
    long FrameCount() const { return frame; }
    float TimeScale() const { return scale; }
    void SetTimeScale(float value) { scale = value; }
    static constexpr float fixedStep = 1 / 50.0f;

    // Called by World::Step in this order.
    void BeginFrame(double seconds);  // advances the clocks
    int TakeFixedSteps();             // how many fixed updates this frame owes
    void RunFixed();
    void RunDue();  // each wait at its own time, in order of time, then of asking
    void RunEndOfFrame();

private:
    friend struct Routine::promise_type;
    friend struct Run;
    struct Due {
        double time;
        long order;
        RoutineHandle run;
        bool operator<(const Due& o) const { return time != o.time ? time > o.time : order > o.order; }
    };
    using Queue = std::priority_queue<Due>;
    void RunQueue(Queue& queue, double& clock, double end);
    static void RunAll(std::vector<RoutineHandle>& list);

    World& world;
    double scaled = 0, real = 0, fixedOwed = 0, scaledEnd = 0, realEnd = 0;
    float delta = 0, realDelta = 0, scale = 1;
    long frame = 0, order = 0;
    Queue scaledDue, realDue;
    std::vector<RoutineHandle> polled, nextFrame, endOfFrame, nextFixed;
};

}
