#include "farm/view/FarmViewEventsController.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/core/Log.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/UiManager.h"
#include <algorithm>

namespace Bramblewick::Farm {

using namespace Engine;

void FarmViewEventsController::Init(
    std::vector<FarmViewEventGenerator*> generators, EventInterceptionOverlay* overlay) {
    if (queueRoutine)
        return;
    firstEventExecute = paused = false;
    eventGenerators = std::move(generators);
    eventInterceptionOverlay = overlay;
    queueRoutine = StartRoutine(Run());
}

void FarmViewEventsController::AddEvent(std::unique_ptr<AbstractFarmViewEvent> event) {
    Log::Info("Adding event {0}", EngineDI::ClassNameOf(*event));
    event->SetWorld(world());
    core->BuildUp(*event);
    auto behind = [&](auto& waiting) { return waiting->Priority >= event->Priority; };
    eventQueue.insert(std::ranges::find_if(eventQueue, behind), std::move(event));
}

FarmViewEventsController::Events::const_iterator FarmViewEventsController::Next() const {
    return std::ranges::find_if(eventQueue, [this](auto& event) { return !event->CanWait || !hasAnnounced; });
}

// Else a window would lie over the close-up that the player leaves, or over what a window of his own leads to.
bool FarmViewEventsController::MayBegin(const AbstractFarmViewEvent& event) const {
    if (!event.OpensWindow())
        return true;
    auto* camera = world().scenes.FindComponent<Camera::CameraController>();
    return !(uiManager && uiManager->HasActiveDialogs()) && !(camera && camera->IsLocking()) &&
        !(eventInterceptionOverlay && eventInterceptionOverlay->IsShowing());
}

float FarmViewEventsController::LookedInVain() const {
    constexpr long most = 5;  // frames that an event takes to find that it has nothing to show
    return world().scheduler.FrameCount() <= delayEnds + most ? delayed : 0;
}

void FarmViewEventsController::Dispose() { StopAllRoutines(); }

Routine FarmViewEventsController::WaitForGenerators() {
    for (auto* generator : eventGenerators)
        if (!generator->IsGeneratorAlwaysReady() && !IsDecided(generator->CanLaunchQueue))
            co_await Until{[generator] { return IsDecided(generator->CanLaunchQueue); }};
}

Routine FarmViewEventsController::Run() {
    co_await WaitForGenerators();
    co_await NextFrame{};  // the scene's lessons take their places first
    Log::Info("Starting queue");
    while (true) {
        while (paused || Next() == eventQueue.end() || !MayBegin(**Next()))
            co_await EndOfFrame{};
        auto next = eventQueue.begin() + (Next() - eventQueue.begin());
        current = std::move(*next);
        eventQueue.erase(next);
        hasAnnounced |= current->CanWait;
        if (!std::exchange(firstEventExecute, true) && eventInterceptionOverlay) {
            eventInterceptionOverlay->Show(this);
            co_await Seconds{current->Delay};
            delayed = current->Delay;
            delayEnds = world().scheduler.FrameCount();
            if (eventInterceptionOverlay)
                eventInterceptionOverlay->Hide();
        }
        Log::Info("Executing event {0}", EngineDI::ClassNameOf(*current));
        // On its own: one that fails doesn't end the queue.
        auto performing = StartRoutine(current->Perform());
        co_await Until{[performing] { return performing->Done(); }};
        current.reset();
    }
}

}
