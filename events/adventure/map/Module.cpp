#include "events/adventure/map/EventViewBehaviour.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void AdventureMapModule(Injectables& module) {
    using namespace Events;
    module.Component<EventViewBehaviour>();
}

}
