#pragma once
#include "engine/base/Reflect.h"
#include <memory>
#include <type_traits>

namespace Bramblewick::AnimationQueue {

// The lengths of an animation's steps in seconds: a short list that never allocates.
class Steps {
public:
    using value_type = float;
    static constexpr int max = 8;
    Steps() = default;
    Steps(std::initializer_list<float> list) {
        for (float s : list)
            emplace_back() = s;
    }
    float& emplace_back();  // throws when it is full
    void clear() { count = 0; }
    int size() const { return count; }
    float& operator[](int i) { return values[i]; }
    float operator[](int i) const { return values[i]; }
    const float* begin() const { return values; }
    const float* end() const { return values + count; }

private:
    float values[max]{};
    int count = 0;
};

// The timing of one animation, in seconds of game time.
struct Duration {
    float Before = 0;  // delay before it starts
    Steps Durations;
    float After = 0;  // delay after it has finished
    REFLECT(Before, Durations, After)

    float Total() const {
        float sum = 0;
        for (float s : Durations)
            sum += s;
        return sum;
    }  // of the steps alone
    float FullDuration() const { return Before + Total() + After; }
    float operator[](int i) const { return Durations[i]; }
    Duration AddBounds(float before, float after) const {
        Duration d = *this;
        d.Before += before;
        d.After += after;
        return d;
    }
};

// How the rules fit an animation's configured timing into their own: called once, inside the request.
class AddDelays {
    const void* object = nullptr;
    Duration (*call)(const void*, const Duration&) = [](const void*, const Duration& time) { return time; };

public:
    AddDelays() = default;  // as configured
    template <class F>
        requires(!std::is_same_v<F, AddDelays> && std::is_invocable_r_v<Duration, const F&, const Duration&>)
    AddDelays(const F& f)
        : object(std::addressof(f)),
          call([](const void* o, const Duration& time) -> Duration { return (*static_cast<const F*>(o))(time); }) {}
    Duration operator()(const Duration& time) const { return call(object, time); }
};

}

template <> struct Engine::Reflection<Bramblewick::AnimationQueue::Steps>
    : Engine::ListReflection<Bramblewick::AnimationQueue::Steps> {};
