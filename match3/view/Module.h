#pragma once
#include "framework/core/Injectables.h"

namespace Bramblewick {

void Match3ViewModule(Injectables& module);
void Match3CellsModule(Injectables& module);
void Match3EffectsModule(Injectables& module);
void Match3HudModule(Injectables& module);
void Match3WindowsModule(Injectables& module);

}
