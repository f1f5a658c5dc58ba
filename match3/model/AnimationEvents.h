#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <new>
#include <type_traits>
#include <utility>
#include <vector>

namespace Bramblewick::AnimationQueue {

class Timeline;

// One callback with what it captured; reused, because a level makes hundreds of thousands of them.
struct StoredCall {
    static constexpr std::size_t room = 64;
    StoredCall* next = nullptr;
    void (*call)(void*) = nullptr;
    void (*destroy)(void*) = nullptr;
    std::uint8_t moment = 0, step = 0;
    alignas(std::max_align_t) std::byte captured[room];
};

// The handle that every animated request returns. Callbacks run later, never inside the request, in order of
// subscription; what is subscribed after its moment is never called. Use it at once: it doesn't outlive the animation.
//
//     view.Swap(from, to, delays, false).OnFinish([chip] { chip->State = ChipState::MoveEnd; });
class AnimationEvents {
public:
    enum Moment : std::uint8_t { Started, Stepped, Finished, Over };
    explicit AnimationEvents(Timeline& t) : timeline(&t) {}
    AnimationEvents(const AnimationEvents&) = delete;
    ~AnimationEvents() { Clear(); }

    template <class F> AnimationEvents& OnStart(F f) {
        return Add(Started, 0, std::move(f));
    }  // after the delay before
    template <class F> AnimationEvents& OnIteration(int step, F f) {
        return Add(Stepped, step, std::move(f));
    }  // the end of a step, from 0
    template <class F> AnimationEvents& OnFinish(F f) {
        return Add(Finished, 0, std::move(f));
    }  // the end of the last step
    template <class F> AnimationEvents& AfterAll(F f) {
        return Add(Over, 0, std::move(f));
    }  // after the delay after, when the queue has gone on

    void Notify(Moment moment, int step = 0) {
        if (awaited & 1u << moment)
            Call(moment, step);
    }
    void Clear() {  // forgets all callbacks uncalled
        if (first)
            GiveBack();
    }
    Timeline& GetTimeline() const { return *timeline; }

private:
    template <class F> AnimationEvents& Add(Moment moment, int step, F f) {
        static_assert(
            sizeof(F) <= StoredCall::room, "the callback captures too much: capture points and chips, no records");
        auto* c = Take(moment, step);
        new (c->captured) F(std::move(f));
        c->call = [](void* f) { (*static_cast<F*>(f))(); };
        c->destroy = std::is_trivially_destructible_v<F> ? nullptr : +[](void* f) { static_cast<F*>(f)->~F(); };
        return *this;
    }
    StoredCall* Take(Moment moment, int step);
    void Call(Moment moment, int step);
    void GiveBack();
    Timeline* timeline;
    std::uint8_t awaited = 0;  // a bit for each moment that has a callback
    StoredCall *first = nullptr, *last = nullptr;
};

// Animations side by side: started, finished and over when the last of them is. Steps can't be waited for.
AnimationEvents& SynchronizedEvents(AnimationEvents& a, AnimationEvents& b);

// One animation after another: next() builds and requests the second when the first has finished, and returns its
// handle.
AnimationEvents& EventsSequence(AnimationEvents& first, std::function<AnimationEvents&()> next);

}
