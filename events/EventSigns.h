#pragma once
#include "engine/anim/Animator.h"
#include "engine/ui/Widgets.h"
#include "framework/core/BaseBehaviour.h"

namespace Bramblewick {
class UiManager;
}

namespace Bramblewick::Events {

class EventsController;

// The airship over the farm: a tap leads into the adventure, or says when there is one.
class EventAirshipBehaviour : public BaseBehaviour, public Engine::IPointerClick {
public:
    void OnPointerClick(Engine::PointerEvent& event) override;
    COMPONENT(EventAirshipBehaviour, BaseBehaviour, Engine::IPointerClick)
private:
    Engine::Dependency<EventsController> events{this};
};

// A tent that promises something for later. Find it by Reference<EventMarquee>.
struct EventMarquee {};
class EventMarqueeBehaviour : public BaseBehaviour, public EventMarquee, public Engine::IPointerClick {
public:
    void OnPointerClick(Engine::PointerEvent& event) override;
    COMPONENT(EventMarqueeBehaviour, BaseBehaviour, Engine::IPointerClick)
    REFLECT(animator)
private:
    Engine::Link<Engine::Animator> animator{this};
    Engine::Dependency<UiManager> uiManager{this};
};

}
