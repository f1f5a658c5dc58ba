#include "economy/ResourceInventoryController.h"
#include "economy/SagaController.h"
#include "economy/UserController.h"
#include "economy/UserSettings.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void EconomyModule(Injectables& module) { module.Singleton<Saga::SagaController, SagaInfo, SagaModificator>(); }

}
