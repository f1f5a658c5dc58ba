#pragma once
#include "framework/core/Core.h"
#include "ui/FarmViewEventQueue.h"

namespace Bramblewick {
class EventInterceptionOverlay;
}

namespace Bramblewick::Farm {

// One for each farm scene. The first thing after an arrival waits for its delay behind the overlay that takes
// all fingers.
class FarmViewEventsController : public Engine::Object, public FarmViewEventQueue {
public:
    void Init() override;
    void AddEvent(std::unique_ptr<AbstractFarmViewEvent> event) override;
    void Dispose() override;
    bool Paused() const override { return paused; }
    void SetPaused(bool value) override { paused = value; }

private:
    Engine::Routine WaitForGenerators();
    Engine::Routine Run();

    // In the order in which they run.
    std::vector<std::unique_ptr<AbstractFarmViewEvent>> eventQueue;
    std::unique_ptr<AbstractFarmViewEvent> current;  // kept when the queue is stopped from inside it
    std::vector<FarmViewEventGenerator*> eventGenerators;
    Engine::RoutineHandle queueRoutine;
    bool firstEventExecute = false, paused = false;

    Engine::Dependency<Lodestar::Core> core{this};
    Engine::Dependency<FarmViewEventGenerator> triggerSystem{this};
    Lodestar::Reference<EventInterceptionOverlay> eventInterceptionOverlay{this};
};

}
