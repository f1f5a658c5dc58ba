#pragma once
#include "engine/base/Object.h"
#include <coroutine>
#include <exception>
#include <optional>

// Routines: C++20 coroutines that run at once up to their first wait and end with their owner.
//
//     Routine Greet(std::string name) {                // parameters by value; never a lambda that captures
//         co_await Seconds{0.5f};
//         co_await Until{[&] { return ready; }};       // asked once a frame
//         co_await Other();                            // to its end, in the same frame when it never waits
//     }
//     StartRoutine(Greet("Bella"));                    // in any Object
namespace Engine {

struct Seconds {  // scaled time; 0 or less is no wait at all
    float value;
};
struct RealSeconds {  // goes on while the game is paused
    float value;
};
struct NextFrame {};
struct EndOfFrame {};  // after drawing
struct FixedStep {};
struct Until {
    std::function<bool()> test;
};

class Routine {
public:
    struct promise_type;
    using Frame = std::coroutine_handle<promise_type>;
    explicit Routine(Frame f) : frame(f) {}
    Routine(Routine&& other) noexcept : frame(std::exchange(other.frame, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(frame, other.frame);
        return *this;
    }
    ~Routine() {
        if (frame)
            frame.destroy();
    }
    Frame frame;
};

class Scheduler;

// A started routine with those it waits for, the innermost last.
struct Run : std::enable_shared_from_this<Run> {
    explicit Run(Scheduler& s) : scheduler(s) {}
    void Continue();
    void Stop();  // from inside itself: it runs on to its next wait
    bool Done() const { return stack.empty(); }
    Scheduler& scheduler;
    std::vector<Routine> stack;
    std::function<bool()> test;  // of the Until it stands at
    bool running = false, waiting = false, stopped = false, failed = false;

private:
    void Clear();
};

struct Routine::promise_type {
    struct Wait {
        bool over;
        bool await_ready() const noexcept { return over; }
        void await_suspend(Frame) const noexcept {}
        void await_resume() const noexcept {}
    };
    Run* run = nullptr;
    Routine get_return_object() { return Routine{Frame::from_promise(*this)}; }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { throw; }  // to Run::Continue
    Wait await_transform(Seconds s);
    Wait await_transform(RealSeconds s);
    Wait await_transform(NextFrame);
    Wait await_transform(EndOfFrame);
    Wait await_transform(FixedStep);
    Wait await_transform(const Until& until);
    Wait await_transform(Routine inner);
    Wait await_transform(const RoutineHandle& other);  // until it has ended or been stopped
    static void* operator new(std::size_t size);       // frames are reused: a simulation makes thousands a second
    static void operator delete(void* frame, std::size_t size);
};

}
