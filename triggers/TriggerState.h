#pragma once
#include "triggers/OrderedMap.h"
#include "triggers/TriggerBlock.h"

namespace Bramblewick::Triggers {

// What is saved under "triggers". A parameter that has no entry here isn't registered, and can't be set.
struct TriggerState {
    OrderedMap<TriggerBlock> blocks;
    std::map<TriggerIntParameters, int> intValues;
    std::map<TriggerFloatParameters, float> floatValues;
    std::map<TriggerStringParameters, std::string> stringValues;
    std::map<TriggerBoolParameters, bool> boolValues;
    std::map<TriggerSetParameters, std::vector<std::string>> setValues;
    REFLECT(blocks, intValues, floatValues, stringValues, boolValues, setValues)

    // The table of each kind, by its key.
    auto& Values(TriggerIntParameters) { return intValues; }
    auto& Values(TriggerFloatParameters) { return floatValues; }
    auto& Values(TriggerStringParameters) { return stringValues; }
    auto& Values(TriggerBoolParameters) { return boolValues; }
    auto& Values(TriggerSetParameters) { return setValues; }
};

}
