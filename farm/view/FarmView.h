#pragma once
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Bramblewick {
class EventInterceptionOverlay;
namespace Audio {
class AudioManager;
}
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Farm {

class FarmViewEventQueue;
struct FarmViewEventGenerator;
namespace UI {
class FarmPanel;
}

// The home scene as a whole: sets its parts going when the player arrives.
class FarmView : public BaseBehaviour {
public:
    COMPONENT(FarmView, BaseBehaviour)
protected:
    void OnStart() override;
    void OnDestroy() override;

private:
    Reference<UI::FarmPanel> panel{this};
    Reference<FarmViewEventQueue> queue{this};
    Reference<EventInterceptionOverlay> overlay{this};
    Dependency<FarmViewEventGenerator> generator{this};  // of what lessons and the story have to show
    Dependency<Audio::AudioManager> audio{this};
    Dependency<Triggers::TriggerSystem> triggers{this};
};

}
