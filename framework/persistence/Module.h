#pragma once

namespace Lodestar {

class Injectables;
void PersistenceModule(Injectables& module);  // the stores, before all that is kept in them

}
