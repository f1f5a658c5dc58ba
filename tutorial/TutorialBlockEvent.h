#pragma once
#include "framework/core/Offered.h"
#include "triggers/TriggerSystem.h"
#include "ui/FarmViewEvents.h"

namespace Bramblewick {
class UiManager;
}
namespace Bramblewick::Farm {

// A lesson's turn in the queue of what is shown at home. It announces tutorial_farm_event_activated and lasts
// until the lesson says that it is over. A window that is open is left to the player first.
class TutorialBlockEvent : public AbstractFarmViewEvent {
public:
    // isOver: asked each frame; a lesson that has gone is over, too. onTurn: just before the announcement.
    TutorialBlockEvent(
        std::int32_t priority, const Engine::Object* lesson, std::function<bool()> isOver, Callback<> onTurn = {});
    Engine::Routine Perform() override;

private:
    Engine::Life lesson;
    std::function<bool()> isOver;
    Callback<> onTurn;
    Engine::Dependency<TriggerSystem> triggerSystem{this};
    Offered<UiManager> uiManager{this};
};

class TutorialEmptyBlockEvent : public CustomActionEvent {
public:
    explicit TutorialEmptyBlockEvent(Callback<> action)
        : CustomActionEvent(std::move(action), ShowOrder::BeforeLesson) {}
};

}
