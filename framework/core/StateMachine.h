#pragma once
#include "framework/core/Log.h"
#include <any>
#include <memory>

namespace Bramblewick {

template <class TEvent> class StateMachine;

// What somebody is doing now, and how it answers to events. Arguments of any type travel with changes and events:
//     void OnStart(const std::any& args) override { if (TypeIsRight<Vec3>(args)) target = std::any_cast<Vec3>(args); }
template <class TEvent> class State {
public:
    using Machine = StateMachine<TEvent>;
    explicit State(Machine& m) : machine(m) {}
    virtual ~State() = default;
    Machine& GetStateMachine() const { return machine; }

    virtual void OnStart(const std::any&) {}
    virtual void OnFinish() {}
    virtual void OnFinishWith(const std::any&) {}  // in place of OnFinish, when the change brings arguments for it
    virtual void EventHandler(TEvent, const std::any&) {}

protected:
    template <class T> static bool TypeIsRight(const std::any& value) {  // logs a warning when not
        if (std::any_cast<T>(&value))
            return true;
        Lodestar::Log::Warning("Arguments type is not {0}", Engine::typeId<T>.FullName());
        return false;
    }

private:
    Machine& machine;
};

// Holds the current state. A state may change it from any of its own hooks: it lives until that hook returns.
template <class TEvent> class StateMachine {
public:
    using StatePtr = std::shared_ptr<State<TEvent>>;
    virtual ~StateMachine() = default;
    const StatePtr& CurrentState() const { return current; }  // null until the first is set

    virtual void EventHandler(TEvent event, const std::any& args = {}) {
        auto held = current;
        held->EventHandler(event, args);
    }
    virtual void ChangeState(StatePtr next, const std::any& args = {}) {
        auto held = current;
        held->OnFinish();
        Begin(std::move(next), args);
    }
    virtual void ChangeState(StatePtr next, const std::any& args, const std::any& previousArgs) {
        auto held = current;
        held->OnFinishWith(previousArgs);
        Begin(std::move(next), args);
    }

protected:
    void SetCurrentState(StatePtr first) { current = std::move(first); }  // without OnStart: its owner starts it
private:
    void Begin(StatePtr next, const std::any& args) {
        current = next;
        next->OnStart(args);
    }
    StatePtr current;
};

}
