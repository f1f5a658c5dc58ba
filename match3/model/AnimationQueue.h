#pragma once
#include "match3/model/AnimationEvents.h"
#include "match3/model/Duration.h"
#include <deque>
#include <exception>

// Time and animations of a running level, without a picture. A level lives in fixed steps of 1/60 s, whatever the
// frame rate, so that its moves end the same with the picture on, off, or at any speed. What is seen follows these
// queues through a Watcher.
namespace Bramblewick::AnimationQueue {

class AbstractAnimationQueue;
struct Shown;  // what an animation shows: match3/model/FieldPictures.h

// One animation: waits its delay, starts, goes through its steps, finishes, waits, and is over.
struct Animation {
    Animation(Timeline& timeline, Shown& shown) : events(timeline), shown(shown) {}
    AnimationEvents events;
    AbstractAnimationQueue* queue = nullptr;
    Duration time;
    Shown& shown;
    int step = -1;            // -1 before the start; then the step that it is in; in the end the number of steps
    long stepStart = 0;       // Timeline::Now when that step began
    int stepLength = 0;       // in timeline steps
    void* picture = nullptr;  // the watcher's own
private:
    friend class Timeline;
    friend class AbstractAnimationQueue;
    enum class At : std::uint8_t { Before, Started, Stepping, After, Over } at = At::Before;
    bool sequential = false, counted = false, stopped = false, running = false;
    int clearsQueueAt = -1;  // at this step it drops what waits behind it
    long dueAt = 0;
    Animation* next = nullptr;  // in the queue's list or the timeline's
    Animation *nextOfQueue = nullptr, *previousOfQueue = nullptr;
};

class Watcher {
public:
    // The start of each step, from 0, and once more with step == number of steps at the end of the last one. It comes
    // after the callbacks of that moment.
    virtual void Play(Animation& animation) = 0;
    virtual void Stopped(Animation& animation) = 0;  // cut off by its queue: no further Play
protected:
    ~Watcher() = default;
};

class Timeline {
public:
    static constexpr int stepsPerSecond = 60;
    Timeline();
    ~Timeline();
    Timeline(const Timeline&) = delete;

    long Now() const { return now; }  // in steps
    double Seconds() const { return double(now) / stepsPerSecond; }
    static int StepsFor(float seconds);  // at least 1, unless 0 or less: that is no wait at all
    void Step();                         // throws what a callback threw, once the step is complete
    // How many steps pass before anything happens; limit when nothing does until then. Headless levels jump there.
    int QuietSteps(int limit) const;
    void Jump(int quietSteps) { now += quietSteps; }

    Watcher* watcher = nullptr;
    long animationsPlayed = 0;
    long events = 0;  // rises with everything that happens: who finds it unchanged has missed nothing

private:
    friend class AbstractAnimationQueue;
    friend class AnimationEvents;
    friend struct Group;
    static constexpr int ring = 1024;
    struct List {
        Animation *first = nullptr, *last = nullptr;
    };
    Animation* Make();
    void Release(Animation* animation);
    void Run(Animation* animation);
    void Play(Animation* animation);
    bool Wait(Animation* animation, float seconds);  // false: nothing to wait for
    void Schedule(Animation* animation);
    long now = 0;
    List due[ring];
    std::vector<AbstractAnimationQueue*> woken, waking;  // queues with something to start at their next step
    std::vector<std::unique_ptr<StoredCall[]>> callbackBlocks;
    std::deque<Animation> animations;
    std::vector<std::unique_ptr<Shown[]>> shown;  // what they show
    Animation* freeAnimations = nullptr;
    StoredCall* freeCallbacks = nullptr;
    std::exception_ptr error;
};

// The animations of one chip, one cell or the whole field. Sequential ones wait for each other, parallel ones for
// nobody.
class AbstractAnimationQueue {
public:
    explicit AbstractAnimationQueue(Timeline& t) : timeline(t) {}
    ~AbstractAnimationQueue();
    AbstractAnimationQueue(const AbstractAnimationQueue&) = delete;

    // | push         | runs                                  | counted                       |
    // | Add          | after the others, from the next step  | from the call                 |
    // | AddInstantly | after the others, at once when free   | from the call                 |
    // | PushThrough  | beside everything, from the next step | from its start                |
    // | PushNotCount | beside everything, from the next step | never                         |
    enum class Push : std::uint8_t { Add, AddInstantly, PushThrough, PushNotCount };
    Animation& Make();  // fill it, then push it once
    void Start(Animation& animation, Push push, int clearsQueueAt = -1);

    int Count() const { return count; }
    int* sum = nullptr;  // rises and falls with the count: the view's idle counter
    bool IsAnimationGoing() const { return going; }
    void ClearQueue();  // drops what waits; what runs goes on
    void Stop();        // ends everything where it is; no further callback is called
    void Drop();        // Stop, and what was pushed in this step will not start either: back to the pool

private:
    friend class Timeline;
    void Update();  // its turn in a step of the timeline
    void StartNext();
    void Execute(Animation* animation);
    void Ended(Animation* animation);
    void Increment() {
        ++count;
        if (sum)
            ++*sum;
    }
    void Decrement();
    void Wake();
    Timeline& timeline;
    int count = 0;
    bool going = false, execute = false, awake = false;
    Animation *waiting = nullptr, *lastWaiting = nullptr;  // sequential
    Animation *pending = nullptr, *lastPending = nullptr;  // parallel
    Animation* running = nullptr;
};

}
