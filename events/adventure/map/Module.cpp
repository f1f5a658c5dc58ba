/*
 * Registers the adventure map's scene objects and components with the module it is given, and ties
 * the running-state behaviour to that module's world.
 */
#include "engine/anim/AnimatorController.h"
#include "events/adventure/map/AdventureStartClip.h"
#include "events/adventure/map/AnimalRenamePanel.h"
#include "events/adventure/map/BuildingBehaviour.h"
#include "events/adventure/map/EventViewBehaviour.h"
#include "events/adventure/map/LevelPointers.h"
#include "events/adventure/map/SnowGround.h"
#include "events/adventure/map/WaypointSystem.h"
#include "events/adventure/ui/AdventureHud.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void AdventureMapModule(Injectables& module) {
    using namespace Events;
    module.SceneObject<AdventureCanvas>();
    module.SceneObject<WaypointSystem>();
    module.SceneObject<LevelPointerProviderBehaviour>();
    module.SceneObject<AnimalRenamePanel>();
    module.Component<EventViewBehaviour, WaypointSystem, WaypointBehaviour, PuppyAgentBehaviour,
        LevelPointerProviderBehaviour, LevelPointerBehaviour, BuildingBehaviour, AdventureStartClip, AnimalRenamePanel,
        SnowGround, PawPrints>();
    // The puppies' small rounds begin in the animator: entering a state that carries this
    // behaviour calls RunAround on the puppy above the animator's object.
    Engine::AddStateBehaviour<PuppyRunningStateBehaviour>(module.world);
}

}
