#include "match3/view/Module.h"
#include "match3/view/effects/Explosions.h"
#include "match3/view/effects/FieldEffects.h"

namespace Bramblewick {

using namespace Match3::View;

void Match3EffectsModule(Injectables& module) {
    module.Component<FieldEffects, BonusSplash>();
}

}
