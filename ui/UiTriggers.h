#pragma once
#include "engine/base/Event.h"
#include "kinds/TriggerVocabulary.h"
#include <string>

namespace Bramblewick {

// What the interface asks of the trigger system, which offers itself under this type, too:
//     Dependency<UiTriggers> triggers{this};
struct UiTriggers {
    Engine::Event<const std::string&> TriggerReady;  // a trigger's key, once for each that has become ready
    virtual bool IsTriggerReady(const std::string& trigger) = 0;
    virtual bool IsTriggerDisposed(const std::string& trigger) = 0;
    virtual void SetBoolParameter(Triggers::TriggerBoolParameters key, bool value) = 0;

protected:
    ~UiTriggers() = default;
};

}
