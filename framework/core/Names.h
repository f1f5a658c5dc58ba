#pragma once

// The game's code writes the engine's names without a prefix; names of its own hide them.
namespace Engine {}
namespace Lodestar {
using namespace Engine;
}
namespace Bramblewick {
using namespace Engine;
}
