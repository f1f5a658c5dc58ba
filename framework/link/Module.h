#pragma once

namespace Lodestar {

class Injectables;
void LinkModule(Injectables& module);  // after the stores

}
