#pragma once
#include "engine/scene/World.h"

namespace Bramblewick {

// Tells the player what keeps the content from coming: no connection, no space. Works before the game has started.
void ShowContentTrouble(Engine::World& world);

}
