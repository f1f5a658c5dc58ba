#pragma once
#include "match3/model/Duration.h"

namespace Bramblewick::Match3 {

// How long what follows from a cause waits in front of and behind each of its animations, in seconds. Causes hand
// theirs down: an explosion's chip vanishes when the front reaches it, and the bonus that it sets off goes on from
// there.
struct Delays {
    float Before = 0, After = 0;
    AnimationQueue::Duration operator()(const AnimationQueue::Duration& time) const {
        return time.AddBounds(Before, After);
    }
    Delays operator+(const Delays& o) const { return {Before + o.Before, After + o.After}; }
    Delays& operator+=(const Delays& o) { return *this = *this + o; }
};

}
