#pragma once
#include <string>

namespace Engine {
class World;
}
namespace Lodestar {
class Version;
}
namespace Bramblewick {

// Which game, content, server and player this is, for a helper who asks.
std::string Information(Engine::World& world, const Lodestar::Version& version, const std::string& userId,
    const char* beforeServer = " · ");  // or a line break

}
