#pragma once
#include "engine/base/Json.h"
#include <memory>
#include <optional>

namespace Bramblewick {
class AssetLookup;
}

namespace Bramblewick::Triggers {

enum class ConditionType {
    Undefined,  // no condition
    And,
    Or,
    Not,  // of leftHandCondition
    Event,
    IntValue,
    FloatValue,
    BoolValue,
    StringValue,
    SetValue,
    TriggerDisposed,
    BlockState  // never used
};
ENUM(ConditionType, Undefined, And, Or, Not, Event, IntValue, FloatValue, BoolValue, StringValue, SetValue,
    TriggerDisposed, BlockState)

enum class ComparisonType { Equals, NotEquals, More, Less, MoreOrEqual, LessOrEqual };
ENUM(ComparisonType, Equals, NotEquals, More, Less, MoreOrEqual, LessOrEqual)

class TriggersDBValidator;

// The script of all triggers, as it is written in triggers.json: blocks of triggers, each with conditions
// that must pass one after the other, and the start values of all parameters.
class TriggersDB {
public:
    struct Condition {
        ConditionType type{};
        std::string valueKey;        // name of a parameter, event or set, or a trigger's key
        int neededForReadiness = 1;  // times that the event must happen
        ComparisonType comparison{};
        // What the parameter is compared with. IntValue with intValue == otherParameter: with the one that
        // stringValue names; FloatValue and StringValue: whenever stringValue names one.
        static constexpr int otherParameter = 2147483647;
        int intValue = 0;
        float floatValue = 0;
        bool boolValue = false;
        std::optional<std::string> stringValue;
        // And, Or: an event counts only while the other side passes, if that is a value.
        bool linkChildConditions = false;
        std::unique_ptr<Condition> leftHandCondition, rightHandCondition;
        REFLECT(type, valueKey, neededForReadiness, comparison, intValue, floatValue, boolValue, stringValue,
            linkChildConditions, leftHandCondition, rightHandCondition)
        RENAMED(comparison, "comparisonType")
    };
    struct Trigger {
        std::string key;           // unique in the whole database
        bool lastInBlock = false;  // once it is disposed of, the block hears no events any more
        int indexInBlock = 0;      // its position: what the file says is ignored
        std::vector<Condition> conditionsSequence;
        REFLECT(key, lastInBlock, indexInBlock, conditionsSequence)
    };
    struct TriggerBlock {
        std::string key;
        bool isDelimiter = false;  // not used yet
        bool isActive = false;
        std::vector<Trigger> triggers;
        bool isDynamic = false;
        int index = -1;  // its number in reports
        REFLECT(key, isDelimiter, isActive, triggers, isDynamic, index)
        std::string file;       // "triggers/first_swap.json"; for messages
        bool isBroken = false;  // couldn't be read: only its key is known
    };
    template <class T> struct Value {
        std::string key;
        T value{};
        bool resetOnStart = true;  // the value comes back at each start of the game
        REFLECT(key, value, resetOnStart)
    };
    struct TriggerSetValue {
        std::string key;
        std::vector<std::string> values;
        bool resetOnStart = false;
        REFLECT(key, values, resetOnStart)
    };
    struct TriggerInfo {
        bool isActive = false;  // false: no block is built or announced
        bool logsActive = false;
        std::vector<TriggerBlock> blocks;
        std::vector<std::string> events;  // that conditions may name
        std::vector<Value<int>> intValues;
        std::vector<Value<float>> floatValues;
        std::vector<Value<bool>> boolValues;
        std::vector<Value<std::string>> stringValues;
        std::vector<TriggerSetValue> setValues;
        REFLECT(isActive, logsActive, blocks, events, intValues, floatValues, boolValues, stringValues, setValues)
    };
    TriggerInfo info;

    TriggersDB();
    TriggersDB(TriggersDB&&) noexcept;
    TriggersDB& operator=(TriggersDB&&) noexcept;
    ~TriggersDB();

    // triggers.json, built in or of the bundle "common/base_db". An element of its list of blocks may also be
    // a text: the key of a block that stands alone in triggers/KEY.json, where conditions may leave out
    // members with their usual value. A block that can't be read is broken, with a line that says why. False,
    // with such a line: there is no database, or the file itself can't be read; then this is empty.
    bool Load(AssetLookup& content);
    // The same from a text. readBlock gives the files of blocks that stand alone. Throws JsonError.
    using ReadBlock = std::function<std::optional<std::string>(const std::string& file)>;
    static TriggersDB LoadFromJson(const std::optional<std::string>& text, const ReadBlock& readBlock = {});

    // Asked by tests only: the text that Load reads. Nothing when the validator finds faults, which it then holds.
    std::optional<std::string> TrySave();
    std::string Save() const;
    std::unique_ptr<TriggersDBValidator> Validator;  // since the first TrySave

private:
    void Parse(std::string_view text, const ReadBlock& readBlock);
    static void ReadOne(Engine::Json& entry, TriggerBlock& block, const ReadBlock& readBlock);
};

}
