#include "match3/model/AnimationQueue.h"
#include "match3/model/ViewController.h"
#include <algorithm>

namespace Bramblewick::AnimationQueue {

Timeline::Timeline() = default;
Timeline::~Timeline() {
    for (auto& a : animations)
        a.events.Clear();
}

int Timeline::StepsFor(float seconds) { return seconds > 0 ? std::max(1, int(seconds * stepsPerSecond + 0.5f)) : 0; }

Animation* Timeline::Make() {
    if (!freeAnimations) {
        constexpr std::size_t many = 32;
        auto& block = shown.emplace_back(std::make_unique<Shown[]>(many));
        for (std::size_t i = 0; i < many; ++i) {
            auto& made = animations.emplace_back(*this, block[i]);
            made.next = std::exchange(freeAnimations, &made);
        }
    }
    auto* a = std::exchange(freeAnimations, freeAnimations->next);
    a->next = nullptr;
    return a;
}

void Timeline::Release(Animation* a) {
    a->events.Clear();
    a->queue = nullptr;
    a->next = std::exchange(freeAnimations, a);
}

void Timeline::Schedule(Animation* a) {
    auto& list = due[a->dueAt % ring];
    a->next = nullptr;
    (list.last ? list.last->next : list.first) = a;
    list.last = a;
}

bool Timeline::Wait(Animation* a, float seconds) {
    a->stepStart = now;
    a->stepLength = StepsFor(seconds);
    if (!a->stepLength)
        return false;
    a->dueAt = now + a->stepLength;
    Schedule(a);
    return true;
}

void Timeline::Play(Animation* a) {
    if (watcher) {  // it reads the length of the step that begins
        a->stepStart = now;
        a->stepLength = a->step < a->time.Durations.size() ? StepsFor(a->time[a->step]) : 0;
        watcher->Play(*a);
    }
    if (a->step == a->clearsQueueAt && !a->stopped)
        a->queue->ClearQueue();
}

void Timeline::Run(Animation* a) {
    using At = Animation::At;
    a->running = true;
    try {
        while (!a->stopped) {
            if (a->at == At::Before) {
                a->at = At::Started;
                if (Wait(a, a->time.Before))
                    break;
            } else if (a->at == At::Started || a->at == At::Stepping) {
                if (a->at == At::Stepping)
                    a->events.Notify(AnimationEvents::Stepped, a->step);
                else {
                    ++animationsPlayed;
                    a->events.Notify(AnimationEvents::Started);
                }
                if (a->stopped)
                    continue;
                a->at = At::Stepping;
                ++a->step;
                Play(a);
                if (a->step < a->time.Durations.size()) {
                    if (Wait(a, a->time[a->step]))
                        break;
                    continue;
                }
                if (a->stopped)
                    continue;
                a->events.Notify(AnimationEvents::Finished);
                a->at = At::After;
                if (!a->stopped && Wait(a, a->time.After))
                    break;
            } else {
                a->at = At::Over;
                a->queue->Ended(a);
                a->events.Notify(AnimationEvents::Over);
                a->stopped = true;
            }
        }
    } catch (...) {
        // The level must not wait for ever for an animation that broke: it ends here, and the error goes on when the
        // step is complete.
        if (!error)
            error = std::current_exception();
        if (a->at != At::Over && !a->stopped)
            a->queue->Ended(a);
        a->stopped = true;
    }
    a->running = false;
    if (a->stopped)
        Release(a);
}

void Timeline::Step() {
    ++now;
    if (!woken.empty()) {
        waking.swap(woken);
        for (std::size_t i = 0; i < waking.size(); ++i)
            if (waking[i])
                waking[i]->Update();
        waking.clear();
    }
    auto list = std::exchange(due[now % ring], {});
    while (auto* a = list.first) {
        list.first = a->next;
        if (a->stopped)
            Release(a);
        else if (a->dueAt > now)
            Schedule(a);  // longer than the ring
        else
            Run(a);
    }
    if (error)
        std::rethrow_exception(std::exchange(error, nullptr));
}

int Timeline::QuietSteps(int limit) const {
    if (!woken.empty())
        return 0;
    for (int i = 1; i <= limit; ++i)
        if (due[(now + i) % ring].first)
            return i - 1;
    return limit;
}

// ---- Queues ----

AbstractAnimationQueue::~AbstractAnimationQueue() {
    Drop();
    if (awake) {
        std::replace(timeline.woken.begin(), timeline.woken.end(), this, static_cast<AbstractAnimationQueue*>(nullptr));
        std::replace(
            timeline.waking.begin(), timeline.waking.end(), this, static_cast<AbstractAnimationQueue*>(nullptr));
    }
}

Animation& AbstractAnimationQueue::Make() {
    auto* a = timeline.Make();
    a->queue = this;
    a->at = Animation::At::Before;
    a->step = -1;
    a->sequential = a->counted = a->stopped = a->running = false;
    a->picture = nullptr;
    return *a;
}

void AbstractAnimationQueue::Wake() {
    if (!std::exchange(awake, true))
        timeline.woken.push_back(this);
}

void AbstractAnimationQueue::Start(Animation& animation, Push push, int clearsQueueAt) {
    auto* a = &animation;
    a->clearsQueueAt = clearsQueueAt;
    a->next = nullptr;
    if (push == Push::Add || push == Push::AddInstantly) {
        a->sequential = true;
        (lastWaiting ? lastWaiting->next : waiting) = a;
        lastWaiting = a;
        Increment();
        if (going)
            return;
        execute = true;
        if (push == Push::AddInstantly)
            StartNext();
        else
            Wake();
    } else {
        a->counted = push == Push::PushThrough;
        (lastPending ? lastPending->next : pending) = a;
        lastPending = a;
        Wake();
    }
}

void AbstractAnimationQueue::Update() {
    awake = false;
    if (!waiting)
        execute = false;
    StartNext();
    lastPending = nullptr;
    for (auto* a = std::exchange(pending, nullptr); a;) {
        auto* next = a->next;
        if (a->counted)
            Increment();
        Execute(a);
        a = next;
    }
}

void AbstractAnimationQueue::StartNext() {
    if (!execute || going)
        return;
    execute = false;
    if (!waiting)
        return;
    auto* a = waiting;
    if (!(waiting = a->next))
        lastWaiting = nullptr;
    going = true;
    Execute(a);
}

void AbstractAnimationQueue::Execute(Animation* a) {
    a->previousOfQueue = nullptr;
    if ((a->nextOfQueue = running))
        running->previousOfQueue = a;
    running = a;
    timeline.Run(a);
}

void AbstractAnimationQueue::Ended(Animation* a) {
    (a->previousOfQueue ? a->previousOfQueue->nextOfQueue : running) = a->nextOfQueue;
    if (a->nextOfQueue)
        a->nextOfQueue->previousOfQueue = a->previousOfQueue;
    if (a->sequential) {
        going = false;
        Decrement();
        if (waiting)
            execute = true;
        StartNext();
    } else if (a->counted)
        Decrement();
}

void AbstractAnimationQueue::Decrement() {
    --count;
    if (sum && --*sum == 0)
        ++timeline.events;  // whoever waits for the end of all animations
}

void AbstractAnimationQueue::ClearQueue() {
    lastWaiting = nullptr;
    for (auto* a = std::exchange(waiting, nullptr); a;) {
        auto* next = a->next;
        Decrement();
        timeline.Release(a);
        a = next;
    }
    execute = false;
}

void AbstractAnimationQueue::Stop() {
    going = execute = false;
    for (auto* a = std::exchange(running, nullptr); a; a = a->nextOfQueue) {
        a->stopped = true;  // released when its turn comes, or when the call that runs it returns
        if (timeline.watcher)
            timeline.watcher->Stopped(*a);
        if (!a->running)
            a->events.Clear();
    }
    ClearQueue();
    while (count)
        Decrement();
    sum = nullptr;
}

void AbstractAnimationQueue::Drop() {
    Stop();
    lastPending = nullptr;
    for (auto* a = std::exchange(pending, nullptr); a;) {
        auto* next = a->next;
        timeline.Release(a);
        a = next;
    }
}

}
