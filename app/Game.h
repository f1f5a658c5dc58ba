#pragma once
#include "engine/host/Options.h"
#include "framework/core/Core.h"

namespace Bramblewick {

// Makes a world ready to play: engine rooms, assets, saves, the core with all modules. With a picture when a context of
// OpenGL ES is current. Nothing runs yet: load a scene and step.
struct GameSetup {
    std::string assetFolder = {}, dataFolder = {};
    bool picture = false, sound = false;
    std::uint64_t seed = 1;
    bool developer = false;      // with config_dev.json, which holds what differs from the players' config.json
    std::string serverUrl = {};  // of the game server; empty: what the settings say, else offline
};
void SetUpGame(Engine::World& world, const GameSetup& setup);

}
