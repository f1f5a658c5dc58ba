#pragma once
#include "framework/core/Injectables.h"

namespace Bramblewick {

// Every room's module, in the order in which their singletons start.
const std::vector<Lodestar::Module>& AllModules();

}
