#include "economy/SagaController.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void EconomyModule(Injectables& module) { module.Singleton<Saga::SagaController, SagaInfo, SagaModificator>(); }

}
