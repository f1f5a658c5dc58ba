#include "app/Game.h"
#include "content/Module.h"
#include "framework/persistence/Module.h"
#include "match3/view/Module.h"
#include "services/Module.h"

namespace Bramblewick {

void FrameworkModule(Injectables& module);
void UiModule(Injectables& module);
void EconomyModule(Injectables& module);

const std::vector<Lodestar::Module>& AllModules() {
    static const std::vector<Lodestar::Module> modules{
        FrameworkModule,
        Lodestar::PersistenceModule,
        ServicesModule,
        ContentModule,
        UiModule,
        Match3ViewModule,
        EconomyModule,
    };
    return modules;
}

}
