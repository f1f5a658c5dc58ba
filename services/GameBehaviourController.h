#pragma once
#include "engine/scene/World.h"
#include "framework/core/Names.h"

// The game starts again from its loading scene.
namespace Bramblewick::GameBehaviourController {

void RestartApplicationWithDestroyStorage(World& world, bool shouldDestroyStorage);
void Restart(World& world, bool keepLocalData);  // also from a paused game

}
