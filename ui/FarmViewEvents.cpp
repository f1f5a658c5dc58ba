#include "ui/FarmViewEvents.h"

namespace Bramblewick::Farm {

WaitingEvent::WaitingEvent(Callback<Callback<>> s, std::int32_t priority, float delay, Callback<> finish)
    : show(std::move(s)), onFinish(std::move(finish)) {
    Priority = priority;
    Delay = delay;
}

Engine::Routine WaitingEvent::Perform() {
    eventIsFinished = !show;
    show(Callback<>(this, [this] { eventIsFinished = true; }));
    co_await Engine::NextFrame{};
    co_await Engine::Until{[this] { return eventIsFinished; }};
    onFinish();
}

CustomActionEvent::CustomActionEvent(Callback<> a, std::int32_t priority) : action(std::move(a)) {
    Priority = priority;
}

Engine::Routine CustomActionEvent::Perform() {
    action();
    co_await Engine::NextFrame{};
}

}
