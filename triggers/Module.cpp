#include "triggers/TriggerNeighbours.h"

namespace Bramblewick {

void TriggersModule(Injectables& module) {
    using namespace Triggers;
    module.Singleton<TriggerSystemImplementation, TriggerSystemImplementation, TriggerSystem, UiTriggers,
        Farm::FarmViewEventGenerator>();
    module.Singleton<TriggerNeighbours, GameStart::Tutorials, SceneLoading::Triggers, SessionTriggers>();
}

void Triggers::TriggerNeighbours::CountSession() {
    auto key = TriggerIntParameters::sessions_count;
    if (triggers->IsRegistered(key))
        triggers->SetIntParameter(key, triggers->GetIntParameter(key).value_or(0) + 1);
}

}
