#pragma once
#include "engine/ui/Widgets.h"
#include "events/GameEvent.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick::Events {

class EventsController;

// The button at home that leads into one live event, there as long as the event can be entered.
class EventEnterPanel : public BaseBehaviour {
public:
    bool IsActive() const { return isActive; }
    bool CanShow() const;
    void Show() { SetVisible(true); }
    void Hide() { SetVisible(false); }
    void SetVisible(bool visible);  // true: if the event can be entered
    COMPONENT(EventEnterPanel, BaseBehaviour)
    REFLECT(eventName, root, indicator)

protected:
    void OnStart() override;
    void OnUpdate() override;
    virtual void OnShown() {}  // also when it was there before

private:
    EventName eventName{};
    bool isActive = false;
    float height = 0;                              // what it takes in a column while it is seen
    Engine::Link<Engine::SceneObject> root{this};  // what is hidden: this component stands above it
    Engine::Link<Engine::Text> indicator{this};    // the time that is left
    Engine::Dependency<EventsController> events{this};
};

}
