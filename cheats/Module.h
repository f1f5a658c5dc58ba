#pragma once
#include "framework/core/Injectables.h"

namespace Bramblewick::Cheater {

// Each file in modules/ lists its own.
void LevelCheats(Injectables& module);
void PlayerCheats(Injectables& module);

}
