#include "app/Game.h"

namespace Bramblewick {

void ContentModule(Injectables& module);

const std::vector<Lodestar::Module>& AllModules() {
    static const std::vector<Lodestar::Module> modules{ContentModule};
    return modules;
}

}
