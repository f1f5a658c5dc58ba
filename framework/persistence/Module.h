#pragma once

namespace Lodestar {

class Injectables;
void FrameworkModule(Injectables& module);      // stores, server link, clock: the first of the modules

}
