#include "app/Game.h"

namespace Bramblewick {

void FrameworkModule(Injectables& module);
void ContentModule(Injectables& module);

const std::vector<Lodestar::Module>& AllModules() {
    static const std::vector<Lodestar::Module> modules{FrameworkModule, ContentModule};
    return modules;
}

}
