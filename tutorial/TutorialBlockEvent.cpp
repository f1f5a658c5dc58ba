#include "tutorial/TutorialBlockEvent.h"
#include "ui/UiManager.h"

namespace Bramblewick::Farm {

TutorialBlockEvent::TutorialBlockEvent(
    std::int32_t priority, const Engine::Object* owner, std::function<bool()> over, Callback<> turn)
    : lesson(owner->Alive()), isOver(std::move(over)), onTurn(std::move(turn)) {
    Priority = priority;
}

Engine::Routine TutorialBlockEvent::Perform() {
    co_await Engine::Until{[this] { return !lesson || isOver() || !uiManager || !uiManager->HasActiveDialogs(); }};
    if (!lesson || isOver())
        co_return;
    onTurn();
    triggerSystem->NotifyEventHappened(Triggers::TriggerEvents::tutorial_farm_event_activated);
    co_await Engine::Until{[this] { return !lesson || isOver(); }};
}

}
