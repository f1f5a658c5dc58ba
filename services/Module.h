#pragma once
#include "framework/core/Injectables.h"

namespace Bramblewick {
void ServicesModule(Injectables& module);
}
