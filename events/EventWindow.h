#pragma once
#include "engine/ui/Widgets.h"
#include "events/GameEvent.h"
#include "ui/WindowBehaviour.h"

namespace Bramblewick::Events {

class EventsController;

// A window of one live event: shows how long that still runs, and goes with it.
class EventWindow : public WindowBehaviour {
public:
    void Initialize(const std::any& data) override;
    void UpdateMe() override;
    void Close(const Callback<>& onClose) override;
    COMPONENT(EventWindow, WindowBehaviour)
    REFLECT(eventName, indicator)

protected:
    Engine::Dependency<EventsController> events{this};

private:
    EventName eventName{};
    Engine::Link<Engine::Text> indicator{this};
};

// Says when the next event starts, as far as that is known. The adventure, for which the player has asked, opens by
// itself.
class NoActiveEventWindow : public WindowBehaviour {
public:
    void UpdateMe() override;
    COMPONENT(NoActiveEventWindow, WindowBehaviour)
    REFLECT(timeIndicator, timerBack, unknown)

private:
    Engine::Dependency<EventsController> events{this};
    Engine::Link<Engine::Text> timeIndicator{this};
    Engine::Link<Engine::SceneObject> timerBack{this}, unknown{this};  // one of them is seen
};

}
