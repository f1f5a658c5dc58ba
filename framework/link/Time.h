#pragma once
#include "engine/base/Event.h"
#include "framework/core/DateTime.h"

namespace Lodestar {

// The game server's clock; the device's own until the server has answered.
class Time {
public:
    virtual DateTime ServerNow() const = 0;
    virtual std::int64_t Timestamp() const = 0;  // ServerNow in whole seconds since 1970
    virtual DateTime ClientNow() const = 0;      // the device's clock
    // By how many seconds the clock was set forward; the first, at the start, means nothing.
    Engine::Event<float> CorrectTime;

protected:
    ~Time() = default;
};

}

namespace Bramblewick {
using Lodestar::Time;
}
