#include "engine/time/Routine.h"
#include "engine/scene/World.h"

namespace Engine {

void Run::Continue() {
    if (stopped || running || stack.empty())
        return;
    auto self = shared_from_this();  // the routine may end its own owner
    running = true;
    waiting = false;
    try {
        while (!stopped && !waiting && !stack.empty()) {
            auto frame = stack.back().frame;
            frame.resume();
            if (frame.done())
                stack.pop_back();
        }
    } catch (...) {  // a boundary: what waits for this routine never goes on
        scheduler.world.journal.Exception("routine", std::current_exception());
        stopped = failed = true;
    }
    running = false;
    if (stopped)
        Clear();
}

void Run::Stop() {
    stopped = true;
    if (!running)
        Clear();
}

void Run::Clear() {
    while (!stack.empty())
        stack.pop_back();
    test = nullptr;
}

// ---- Frames of equal size are kept for the next routine ----
namespace {
constexpr std::size_t grain = 64, classes = 32;
struct FreeFrames {
    std::vector<void*> lists[classes];
    ~FreeFrames() {
        for (auto& list : lists)
            for (void* frame : list)
                ::operator delete(frame);
    }
};
thread_local FreeFrames freeFrames;
}

void* Routine::promise_type::operator new(std::size_t size) {
    auto index = (size + grain - 1) / grain;
    if (index >= classes)
        return ::operator new(size);
    auto& list = freeFrames.lists[index];
    if (list.empty())
        return ::operator new(index * grain);
    void* frame = list.back();
    list.pop_back();
    return frame;
}

void Routine::promise_type::operator delete(void* frame, std::size_t size) {
    auto index = (size + grain - 1) / grain;
    if (index >= classes)
        return ::operator delete(frame);
    freeFrames.lists[index].push_back(frame);
}

using Wait = Routine::promise_type::Wait;

Wait Routine::promise_type::await_transform(Seconds s) {
    if (!(s.value > 0))
        return {true};
    run->waiting = true;
    auto& at = run->scheduler;
    at.scaledDue.push({at.scaled + s.value, at.order++, run->shared_from_this()});
    return {false};
}
Wait Routine::promise_type::await_transform(RealSeconds s) {
    if (!(s.value > 0))
        return {true};
    run->waiting = true;
    auto& at = run->scheduler;
    at.realDue.push({at.real + s.value, at.order++, run->shared_from_this()});
    return {false};
}
Wait Routine::promise_type::await_transform(NextFrame) {
    run->waiting = true;
    run->scheduler.nextFrame.push_back(run->shared_from_this());
    return {false};
}
Wait Routine::promise_type::await_transform(EndOfFrame) {
    run->waiting = true;
    run->scheduler.endOfFrame.push_back(run->shared_from_this());
    return {false};
}
Wait Routine::promise_type::await_transform(FixedStep) {
    run->waiting = true;
    run->scheduler.nextFixed.push_back(run->shared_from_this());
    return {false};
}
Wait Routine::promise_type::await_transform(const Until& until) {
    if (until.test())
        return {true};
    run->waiting = true;
    run->test = until.test;
    run->scheduler.polled.push_back(run->shared_from_this());
    return {false};
}
Wait Routine::promise_type::await_transform(Routine inner) {
    inner.frame.promise().run = run;
    run->stack.push_back(std::move(inner));
    return {false};
}
Wait Routine::promise_type::await_transform(const RoutineHandle& other) {
    return await_transform(Until{[other] { return !other || (other->Done() && !other->failed); }});
}

}
