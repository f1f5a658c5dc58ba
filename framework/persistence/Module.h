#pragma once

namespace Lodestar {

class Injectables;
void PersistenceModule(Injectables& module);  // stores, server link, clock: others build on them

}
