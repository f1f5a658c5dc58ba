#pragma once
#include "framework/core/Core.h"
#include "framework/core/Offered.h"
#include "ui/FarmViewEventQueue.h"

namespace Bramblewick {
class UiManager;
}

namespace Bramblewick::Farm {

// One for each scene that shows things one after the other.
class FarmViewEventsController : public Engine::Object, public FarmViewEventQueue {
public:
    void Init(std::vector<FarmViewEventGenerator*> generators, EventInterceptionOverlay* overlay) override;
    void AddEvent(std::unique_ptr<AbstractFarmViewEvent> event) override;
    void Dispose() override;
    bool IsBusy() const override { return current || Next() != eventQueue.end(); }
    float LookedInVain() const override;
    bool Paused() const override { return paused; }
    void SetPaused(bool value) override { paused = value; }

private:
    Engine::Routine WaitForGenerators();
    Engine::Routine Run();

    using Events = std::vector<std::unique_ptr<AbstractFarmViewEvent>>;
    Events::const_iterator Next() const;  // end: nothing is left for this scene
    bool MayBegin(const AbstractFarmViewEvent& event) const;

    Events eventQueue;                               // in the order in which they run
    std::unique_ptr<AbstractFarmViewEvent> current;  // kept when the queue is stopped from inside it
    std::vector<FarmViewEventGenerator*> eventGenerators;
    Engine::RoutineHandle queueRoutine;
    Engine::Ptr<EventInterceptionOverlay> eventInterceptionOverlay;
    bool firstEventExecute = false, paused = false, hasAnnounced = false;
    float delayed = 0;   // seconds, before the first event
    long delayEnds = 0;  // in this frame

    Engine::Dependency<Lodestar::Core> core{this};
    Offered<UiManager> uiManager{this};
};

}
