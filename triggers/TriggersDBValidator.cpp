#include "triggers/TriggersDBValidator.h"
#include <algorithm>
#include <limits>

namespace Bramblewick::Triggers {

template <class L> static std::vector<std::string> KeysOf(const L& list) {
    std::vector<std::string> keys;
    for (auto& entry : list)
        keys.push_back(entry.key);
    return keys;
}

static std::string Join(const std::vector<std::string>& parts, const char* between) {
    std::string all;
    for (auto& part : parts)
        all += (all.empty() ? "" : between) + part;
    return all;
}

static bool Contains(const std::vector<std::string>& names, const std::string& name) {
    return std::ranges::find(names, name) != names.end();
}

bool TriggersDBValidator::IsValid(const TriggersDB& database) {
    auto& info = database.info;
    ValidationErrors.clear();
    FaultyFiles.clear();
    ValidationStack.clear();
    possibleEvents = info.events;
    possibleInts = KeysOf(info.intValues);
    possibleFloats = KeysOf(info.floatValues);
    possibleBools = KeysOf(info.boolValues);
    possibleStrings = KeysOf(info.stringValues);
    possibleSets = KeysOf(info.setValues);
    possibleTriggers.clear();
    for (auto& block : info.blocks)
        for (auto& trigger : block.triggers)
            possibleTriggers.push_back(trigger.key);

    for (auto& block : info.blocks)
        for (auto& trigger : block.triggers) {
            file = block.file;
            ValidationStack = {block.key, trigger.key};
            for (auto& condition : trigger.conditionsSequence)
                Check(condition);
        }
    ValidationError.reset();
    if (!ValidationErrors.empty())
        ValidationError = Join(ValidationErrors, "\r\n   ----------------------   \r\n");
    return ValidationErrors.empty();
}

void TriggersDBValidator::Require(const Names& known, const std::string& name, const char* message) {
    if (Contains(known, name))
        return;
    auto path = ValidationStack;
    if (&known == &possibleEvents)
        std::ranges::reverse(path);  // of events, the innermost comes first
    ValidationErrors.push_back(std::string(message) + ' ' + name + " inside condition at " + Join(path, ">"));
    FaultyFiles.push_back(file);
}

void TriggersDBValidator::CheckChild(const char* label, const std::unique_ptr<TriggersDB::Condition>& child) {
    if (!child)
        return;
    ValidationStack.push_back(label);
    Check(*child);
    ValidationStack.pop_back();
}

void TriggersDBValidator::Check(const TriggersDB::Condition& condition) {
    auto& key = condition.valueKey;
    auto& other = condition.stringValue;
    switch (condition.type) {
    case ConditionType::And:
        CheckChild("AND_LEFT", condition.leftHandCondition);
        CheckChild("AND_RIGHT", condition.rightHandCondition);
        break;
    case ConditionType::Or:
        CheckChild("OR_LEFT", condition.leftHandCondition);
        CheckChild("OR_RIGHT", condition.rightHandCondition);
        break;
    case ConditionType::Not: CheckChild("NOT", condition.leftHandCondition); break;
    case ConditionType::Event: Require(possibleEvents, key, "Event key"); break;
    case ConditionType::IntValue:
        Require(possibleInts, key, "Int key");
        if (condition.intValue == condition.otherParameter && other)
            Require(possibleInts, *other, "Right hand int key");
        break;
    case ConditionType::FloatValue:
        Require(possibleFloats, key, "Float key");
        if (condition.floatValue == std::numeric_limits<float>::max() && other)
            Require(possibleFloats, *other, "Right hand float key");
        break;
    case ConditionType::BoolValue: Require(possibleBools, key, "Bool key"); break;
    case ConditionType::StringValue: Require(possibleStrings, key, "String key"); break;
    case ConditionType::SetValue: Require(possibleSets, key, "Set key"); break;
    case ConditionType::TriggerDisposed: Require(possibleTriggers, key, "Trigger key"); break;
    case ConditionType::Undefined:
    case ConditionType::BlockState: break;
    }
}

}
