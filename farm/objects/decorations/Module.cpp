#include "farm/objects/decorations/Birds.h"
#include "farm/objects/decorations/Decorations.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmDecorationsModule(Injectables& module) {
    using namespace Farm::MapObjects::Decorations;
    module.SceneObject<Birds::SpotsController>();
    module.Component<Birds::SpotsController, Birds::Spot, Birds::SpotBezier, Birds::BirdsController, Birds::BirdView>();
    module.Component<Butterflies::ButterflySpot, Butterflies::Butterfly, GiantTurtleBehaviour, GuestBehaviour,
        ShipBehaviour>();
}

}
