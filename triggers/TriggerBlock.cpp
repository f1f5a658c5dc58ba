#include "triggers/TriggerBlock.h"

namespace Bramblewick::Triggers {

void TriggerBlock::Create(const TriggersDB::TriggerBlock& info) {
    blockStatus = info.isActive ? BlockStatus::NOT_STARTED : BlockStatus::INACTIVE;
    Key = info.key;
    BlockIndex = info.index;
    IsDynamic = info.isDynamic;
}

void TriggerBlock::Init(const TriggersDB::TriggerBlock& info, const TriggerParametersGetter& parameters) {
    triggers.clear();
    listeners.clear();
    lastTrigger = nullptr;
    TriggersReady = nullptr;
    IsActive = false;
    try {
        for (auto& trigger : info.triggers) {
            Lodestar::Check::False<Lodestar::InvalidOperationException>(
                Find(trigger.key), "The block {0} has two triggers {1}", Key, trigger.key);
            auto& made = *triggers.emplace_back(std::make_unique<Trigger>(trigger, parameters));
            for (auto& condition : trigger.conditionsSequence)
                Listen(condition, made);
            if (made.IsLastTriggerInBlock)
                lastTrigger = &made;
        }
    } catch (...) {
        triggers.clear();
        listeners.clear();
        lastTrigger = nullptr;
        throw;
    }
    IsActive = info.isActive && blockStatus != BlockStatus::INACTIVE && blockStatus != BlockStatus::FINISHED;
}

void TriggerBlock::Listen(const TriggersDB::Condition& condition, Trigger& trigger) {
    auto add = [&](int parameter) {
        auto& list = listeners[{condition.type, parameter}];
        if (list.empty() || list.back() != &trigger)
            list.push_back(&trigger);
    };
    switch (condition.type) {
    case ConditionType::And:
    case ConditionType::Or:
    case ConditionType::Not:
        for (auto* child : {condition.leftHandCondition.get(), condition.rightHandCondition.get()})
            if (child)
                Listen(*child, trigger);
        break;
    case ConditionType::IntValue: add(int(Named<TriggerIntParameters>(condition.valueKey))); break;
    case ConditionType::FloatValue: add(int(Named<TriggerFloatParameters>(condition.valueKey))); break;
    case ConditionType::BoolValue: add(int(Named<TriggerBoolParameters>(condition.valueKey))); break;
    case ConditionType::StringValue: add(int(Named<TriggerStringParameters>(condition.valueKey))); break;
    default: break;  // events and disposals come to all; a changed set calls nobody
    }
}

void TriggerBlock::SetStatus(BlockStatus status) {
    if (blockStatus == BlockStatus::INACTIVE)
        return;
    blockStatus = status;
    IsActive = status != BlockStatus::INACTIVE && status != BlockStatus::FINISHED;
}

Trigger* TriggerBlock::Find(const std::string& trigger) const {
    for (auto& one : triggers)
        if (one->Key() == trigger)
            return one.get();
    return nullptr;
}

bool TriggerBlock::IsAnyTriggerReady() const {
    return std::ranges::any_of(triggers, [](auto& trigger) { return trigger->IsReady(); });
}

template <class L, class F> void TriggerBlock::Collect(const L& some, F&& change) {
    Keys ready;
    for (auto& trigger : some) {
        bool wasReady = trigger->IsReady();
        change(*trigger);
        if (!wasReady && trigger->IsReady())
            ready.push_back(trigger->Key());
    }
    if (!ready.empty() && TriggersReady)
        TriggersReady(ready);
}

void TriggerBlock::OnEventHappened(TriggerEvents event) {
    if (!IsActive)
        return;
    Collect(triggers, [&](Trigger& trigger) { trigger.NotifyEventHappened(event, 1); });
    if (lastTrigger && lastTrigger->IsDisposed())
        IsActive = false;
}

void TriggerBlock::OnTriggerDisposed(const std::string& key) {
    if (!IsActive)
        return;
    Collect(triggers, [&](Trigger& trigger) { trigger.NotifyTriggerDisposed(key); });
    if (lastTrigger && lastTrigger->IsDisposed())
        IsActive = false;
}

void TriggerBlock::OnParameterChanged(ConditionType kind, int parameter) {
    auto found = listeners.find({kind, parameter});
    if (found != listeners.end())
        Collect(found->second, [](Trigger& trigger) { trigger.CheckConditions(); });
}

void TriggerBlock::CheckAllConditions() {
    Collect(triggers, [](Trigger& trigger) { trigger.CheckConditions(); });
}

void TriggerBlock::Reset() {
    for (auto& trigger : triggers)
        trigger->Reset();
    CheckAllConditions();
    SetStatus(BlockStatus::NOT_STARTED);
}

}
