#pragma once

namespace Lodestar {
class Injectables;
}

namespace Bramblewick {

void ContentModule(Lodestar::Injectables& module);  // before all rooms that play, speak or load

}
