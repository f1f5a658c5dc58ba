#pragma once
#include "triggers/Conditions.h"

namespace Bramblewick::Triggers {

// One moment that a script waits for: conditions that pass one after the other. Only the current one hears
// what happens, and one that has passed isn't asked again until a reset.
class Trigger {
public:
    enum class State { IN_PROGRESS, READY, DISPOSED };

    // Throws InvalidOperationException when a condition can't be.
    Trigger(const TriggersDB::Trigger& info, const TriggerParametersGetter& parameters);

    State CurrentState() const { return state; }
    bool IsReady() const { return state == State::READY; }
    bool IsDisposed() const { return state == State::DISPOSED; }
    const std::string& Key() const { return key; }
    int IndexInBlock() const { return indexInBlock; }        // from 0
    int ConditionsReady() const { return conditionsReady; }  // have passed
    int ConditionsNumber() const { return int(conditionSequence.size()); }
    const bool IsLastTriggerInBlock;

    void CheckConditions();  // asks as far as they pass; a trigger without conditions waits for the first event
    void NotifyEventHappened(TriggerEvents event, int count) {
        if (awaited[std::size_t(event)])
            HearEvent(event, count);
    }
    void NotifyTriggerDisposed(const std::string& trigger);
    void Reset();  // to the first condition, whatever it was
    void Dispose() { SetState(State::DISPOSED); }
    void ForceReady() { SetState(State::READY); }

private:
    void HearEvent(TriggerEvents event, int count);
    template <class F> void Tell(F&& tell);
    void SetState(State newState, int passed);
    void SetState(State newState) { SetState(newState, conditionsReady); }
    std::vector<std::unique_ptr<Condition>> conditionSequence;
    int conditionsReady = 0, indexInBlock;
    std::string key;
    State state = State::IN_PROGRESS;
    Condition::EventSet awaited;  // by the current condition: thousands of events pass by that are for others
    const TriggerParametersGetter& parameters;
};

}
