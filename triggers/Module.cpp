/*
 * Registers the trigger system and its neighbours as singletons, one object each, offered under
 * all the interfaces listed with it.
 */
#include "triggers/TriggerNeighbours.h"

namespace Bramblewick {

void TriggersModule(Injectables& module) {
    using namespace Triggers;
    module.Singleton<TriggerSystemImplementation, TriggerSystemImplementation, TriggerSystem, UiTriggers,
        Farm::FarmViewEventGenerator>();
    module.Singleton<TriggerNeighbours, GameStart::Tutorials, SceneLoading::Triggers, SessionTriggers>();
}

}
