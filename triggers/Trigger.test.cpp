#include "triggers/Trigger.h"
#include <gtest/gtest.h>

namespace Bramblewick::Triggers {
namespace {

// A trigger, and what it is told: "won", "lost" (events), "a done" (another trigger disposed of), "level=3"
// (a parameter set and looked at), "reset".
struct Case {
    const char* what;
    std::vector<std::string> conditions;  // as in a block's own file
    std::vector<std::string> steps;
    std::vector<int> passed;  // conditions after each step; 9: the trigger is ready
};

struct Parameters : TriggerParametersGetter {
    std::map<std::string, int> numbers;
    std::optional<int> Find(const std::string& name) const {
        auto found = numbers.find(name);
        return found == numbers.end() ? std::nullopt : std::optional(found->second);
    }
    std::optional<int> GetIntParameter(TriggerIntParameters key) const override { return Find(Engine::ToText(key)); }
    std::optional<float> GetFloatValue(TriggerFloatParameters) const override { return {}; }
    std::optional<bool> GetBoolValue(TriggerBoolParameters key) const override {
        auto number = Find(Engine::ToText(key));
        return number ? std::optional(*number != 0) : std::nullopt;
    }
    std::optional<std::string> GetStringValue(TriggerStringParameters key) const override {
        auto number = Find(Engine::ToText(key));
        return number ? std::optional(std::to_string(*number)) : std::nullopt;
    }
    bool IsContainedInSet(TriggerSetParameters, const std::string& value) const override {
        return Find(value).has_value();
    }
};

const char* const won = R"({"type": "Event", "valueKey": "match3_won"})";
const char* const lostTwice = R"({"type": "Event", "valueKey": "match3_lost", "neededForReadiness": 2})";
const char* const level3 =
    R"({"type": "IntValue", "valueKey": "saga_level", "comparisonType": "MoreOrEqual", "intValue": 3})";
const char* const aDone = R"({"type": "TriggerDisposed", "valueKey": "a"})";
const char* const inFarm = R"({"type": "BoolValue", "valueKey": "is_in_farm", "boolValue": true})";

std::string Joint(const std::string& type, const std::string& left, const std::string& right, bool linked = false) {
    return "{\"type\": \"" + type + "\", \"linkChildConditions\": " + (linked ? "true" : "false") +
        ", \"leftHandCondition\": " + left + ", \"rightHandCondition\": " + right + "}";
}
const Case cases[] = {
    {"conditions pass in order, and only the current one hears", {won, lostTwice},
        {"lost", "lost", "won", "lost", "lost"}, {0, 0, 1, 1, 9}},
    {"one event is enough for one condition only", {won, won}, {"won", "won"}, {1, 9}},
    {"what has passed stays so", {level3, won}, {"saga_level=3", "saga_level=1", "won"}, {1, 1, 9}},
    {"a number that isn't registered never passes", {level3}, {"won"}, {0}},
    {"values behind an event wait for it", {won, level3}, {"saga_level=5", "won"}, {0, 9}},
    {"only the named trigger counts", {aDone}, {"b done", "a done"}, {0, 9}},
    {"a reset forgets all", {lostTwice, won}, {"lost", "reset", "lost", "lost", "won"}, {0, 0, 0, 1, 9}},
    {"linked: the event counts while the value passes", {Joint("And", won, level3, true)},
        {"won", "saga_level=3", "won"}, {0, 0, 9}},
    {"not linked: the event counts at any time", {Joint("And", won, level3)}, {"won", "saga_level=3"}, {0, 9}},
    {"either one is enough", {Joint("Or", won, level3), level3}, {"won", "saga_level=3"}, {1, 9}},
    {"an Or inside an And hears no event", {Joint("And", Joint("Or", won, level3), inFarm)},
        {"is_in_farm=1", "won", "saga_level=4"}, {0, 0, 9}},
    {"Not is asked after it has heard", {Joint("Not", won, "null")}, {"won", "lost", "reset", "lost"}, {0, 0, 0, 9}},
    {"without conditions: at the first event", {}, {"saga_level=3", "won"}, {0, 9}},
    {"as many as another parameter says",
        {R"({"type": "IntValue", "valueKey": "money", "intValue": 2147483647, "stringValue": "match3_lives"})"},
        {"money=0", "match3_lives=2", "money=2"}, {0, 0, 9}},
    {"the other parameter counts only with the largest number",
        {R"({"type": "IntValue", "valueKey": "money", "intValue": 7, "stringValue": "match3_lives"})"},
        {"match3_lives=2", "money=2", "money=7"}, {0, 0, 9}},
    {"a switch that isn't registered differs from both",
        {R"({"type": "BoolValue", "valueKey": "is_in_farm", "comparisonType": "NotEquals", "boolValue": true})"},
        {"won"}, {9}},
    {"switches have no order",
        {R"({"type": "BoolValue", "valueKey": "is_in_farm", "comparisonType": "MoreOrEqual", "boolValue": false})"},
        {"is_in_farm=1"}, {0}},
    {"an absent text differs from an empty one",
        {R"({"type": "StringValue", "valueKey": "selected_animal", "stringValue": ""})"}, {"won"}, {0}},
    {"two absent texts are equal",
        {R"({"type": "StringValue", "valueKey": "selected_animal", "stringValue": "interaction_type"})"}, {"won"}, {9}},
    {"sets", {R"({"type": "SetValue", "valueKey": "used_interaction_tutorials", "stringValue": "ball"})"},
        {"won", "ball=1"}, {0, 9}},
};

TriggersDB Read(const std::vector<std::string>& conditions) {
    std::string all;
    for (auto& condition : conditions)
        all += (all.empty() ? "" : ", ") + condition;
    return TriggersDB::LoadFromJson(R"({"blocks": ["b"]})", [&](const std::string&) {
        return R"({"isActive": true, "triggers": [{"key": "t", "conditionsSequence": [)" + all + "]}]}";
    });
}

TEST(Trigger, PassesItsConditionsOneAfterTheOther) {
    for (auto& test : cases) {
        SCOPED_TRACE(test.what);
        auto database = Read(test.conditions);
        ASSERT_FALSE(database.info.blocks[0].isBroken);
        Parameters parameters;
        Trigger trigger(database.info.blocks[0].triggers[0], parameters);
        std::vector<int> passed;
        for (auto& step : test.steps) {
            if (auto equals = step.find('='); equals != step.npos) {
                parameters.numbers[step.substr(0, equals)] = std::stoi(step.substr(equals + 1));
                trigger.CheckConditions();
            } else if (step == "reset")
                trigger.Reset();
            else if (step.ends_with(" done"))
                trigger.NotifyTriggerDisposed(step.substr(0, 1));
            else
                trigger.NotifyEventHappened(Named<TriggerEvents>("match3_" + step), 1);
            passed.push_back(trigger.IsReady() ? 9 : trigger.ConditionsReady());
        }
        EXPECT_EQ(passed, test.passed);
    }
}

}
}
