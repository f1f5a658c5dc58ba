#include "app/Game.h"
#include "match3/view/Module.h"

namespace Bramblewick {

void FrameworkModule(Injectables& module);
void ContentModule(Injectables& module);

const std::vector<Lodestar::Module>& AllModules() {
    static const std::vector<Lodestar::Module> modules{FrameworkModule, ContentModule, Match3ViewModule};
    return modules;
}

}
