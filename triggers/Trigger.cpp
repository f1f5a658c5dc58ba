/*
 * Works through a trigger's conditions one after the other. conditionsReady counts those that have
 * passed and is also the index of the current one, which alone hears news. Events and ended
 * triggers both go through Tell, which informs that condition and then lets CheckConditions move
 * on.
 */
#include "triggers/Trigger.h"

namespace Bramblewick::Triggers {

Trigger::Trigger(const TriggersDB::Trigger& info, const TriggerParametersGetter& p)
    : IsLastTriggerInBlock(info.lastInBlock), indexInBlock(info.indexInBlock), key(info.key), parameters(p) {
    for (auto& condition : info.conditionsSequence) {
        auto made = Condition::Generate(condition);
        Lodestar::Check::NotNull<Lodestar::InvalidOperationException>(
            made, "The trigger {0} has a condition of type {1}, which there is none of", key, condition.type);
        conditionSequence.push_back(std::move(made));
    }
    SetState(State::IN_PROGRESS);
}

// Keeps `awaited` in step with the current condition. Without any conditions all events are
// awaited, as the first one makes the trigger ready.
void Trigger::SetState(State newState, int passed) {
    state = newState;
    conditionsReady = passed;
    if (state != State::IN_PROGRESS)
        awaited.reset();
    else if (passed < ConditionsNumber())
        awaited = conditionSequence[passed]->Awaited();
    else
        awaited.set();
}

// One event can pass several: if a number that already fits follows the event, both go at once. A
// later event condition still starts from 0.
void Trigger::CheckConditions() {
    while (state == State::IN_PROGRESS && conditionsReady < ConditionsNumber() &&
        conditionSequence[conditionsReady]->IsReady(parameters)) {
        bool last = conditionsReady + 1 == ConditionsNumber();
        SetState(last ? State::READY : State::IN_PROGRESS, conditionsReady + 1);
    }
}

template <class F> void Trigger::Tell(F&& tell) {
    if (state != State::IN_PROGRESS)
        return;
    if (conditionsReady == ConditionsNumber())
        return SetState(State::READY);
    tell(*conditionSequence[conditionsReady]);
    CheckConditions();
}

void Trigger::HearEvent(TriggerEvents event, int count) {
    Tell([&](Condition& current) { current.OnEventHappened(event, count, parameters); });
}

void Trigger::NotifyTriggerDisposed(const std::string& trigger) {
    Tell([&](Condition& current) { current.OnTriggerDisposed(trigger, parameters); });
}

void Trigger::Reset() {
    // Those already passed must forget their counts, too.
    for (auto& condition : conditionSequence)
        condition->Reset();
    SetState(State::IN_PROGRESS, 0);
}

}
