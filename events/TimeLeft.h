#pragma once
#include <memory>
#include <string>

namespace Engine {
class World;
}
namespace Lodestar {
class TimerData;
}

namespace Bramblewick::Events {

// "2 d 14 h", as long as the timer runs; nothing without one.
std::string TimeLeft(Engine::World& world, const std::shared_ptr<const Lodestar::TimerData>& timer);
// The same for an event that runs. Once its time is up it closes as soon as the server answers, which may be away.
std::string TimeToEnd(Engine::World& world, const std::shared_ptr<const Lodestar::TimerData>& timer);

}
