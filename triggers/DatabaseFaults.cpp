/*
 * Collects everything that is wrong with the triggers' database in one list of lines and goes on
 * after each fault, so that authors see them together. FindFaults compares the declared names with
 * the game's enumerations, then walks through the blocks for keys and indices that come twice.
 * CheckBlock looks at the shape of each block's conditions and then builds the block on trial.
 * What the validator finds comes last.
 */
#include "triggers/DatabaseFaults.h"
#include "triggers/TriggerBlock.h"
#include "triggers/TriggersDBValidator.h"
#include <algorithm>
#include <set>

namespace Bramblewick::Triggers {

using Faults = std::vector<std::string>;
// Begins the lines about declared names, which belong to no block's file.
static const char* const database = "triggers.json: ";

namespace {

struct NoParameters : TriggerParametersGetter {  // for triggers that are built and never asked
    std::optional<int> GetIntParameter(TriggerIntParameters) const override { return {}; }
    std::optional<float> GetFloatValue(TriggerFloatParameters) const override { return {}; }
    std::optional<bool> GetBoolValue(TriggerBoolParameters) const override { return {}; }
    std::optional<std::string> GetStringValue(TriggerStringParameters) const override { return {}; }
    bool IsContainedInSet(TriggerSetParameters, const std::string&) const override { return false; }
};

// What the database declares against what the game's code sets.
template <class K> void CompareNames(const Faults& declared, const char* list, bool all, Faults& faults) {
    // Looks both ways: first for declared names that the enumeration lacks, then, if `all` is set,
    // for members that aren't declared.
    auto& known = Engine::TypeOf<K>().names;
    for (auto& name : declared)
        if (std::ranges::find(known, name) == known.end())
            faults.push_back(database + name + " in " + list +
                " is unknown to the game. Mend the name, or add it to kinds/TriggerVocabulary.h.");
    for (auto& name : known)
        if (all && std::ranges::find(declared, name) == declared.end())
            faults.push_back(database + std::string(name) + " is missing, and setting it would fail. Add it to " +
                list + " with its start value.");
}

template <class L> Faults Keys(const L& entries) {
    Faults keys;
    for (auto& entry : entries)
        keys.push_back(entry.key);
    return keys;
}

// A child of type Undefined counts as missing, since Condition::Generate makes nothing of it.
// Searches the whole tree: an And that is complete itself is still reported if an Or below it has
// one side only. Of a Not just the left child matters, as in NotCondition.
bool LacksChild(const TriggersDB::Condition& condition) {
    bool pair = condition.type == ConditionType::And || condition.type == ConditionType::Or;
    auto lacks = [](auto& child) { return !child || child->type == ConditionType::Undefined || LacksChild(*child); };
    if (pair)
        return lacks(condition.leftHandCondition) || lacks(condition.rightHandCondition);
    return condition.type == ConditionType::Not && lacks(condition.leftHandCondition);
}

// Searches the whole tree below, too. The end of another trigger counts as an event, because it is
// told and can't be read from a parameter.
bool HasEvent(const TriggersDB::Condition* condition) {
    if (!condition)
        return false;
    return condition->type == ConditionType::Event || condition->type == ConditionType::TriggerDisposed ||
        HasEvent(condition->leftHandCondition.get()) || HasEvent(condition->rightHandCondition.get());
}

// An event is heard at the top, or in one joint with values and other events. Deeper down, or denied, it never passes.
bool IsDeaf(const TriggersDB::Condition& condition) {
    // An And of an event and a number is accepted, as neither child is a joint. Put that And into
    // an Or and it is found here, as a joint with an event inside another.
    auto isJoint = [](auto& child) {
        return child && (child->type == ConditionType::And || child->type == ConditionType::Or) &&
            HasEvent(child.get());
    };
    if (condition.type == ConditionType::Not)
        return HasEvent(&condition);
    // The last two look further down, which finds a Not over an event at any depth, as in an And
    // of a number and such a Not.
    return isJoint(condition.leftHandCondition) || isJoint(condition.rightHandCondition) ||
        (condition.leftHandCondition && IsDeaf(*condition.leftHandCondition)) ||
        (condition.rightHandCondition && IsDeaf(*condition.rightHandCondition));
}

void CheckBlock(const TriggersDB::TriggerBlock& block, Faults& faults) {
    auto add = [&](const std::string& what) { faults.push_back(block.file + ": block " + block.key + ": " + what); };
    // Ends here, as further lines about what couldn't be read would only mislead.
    if (block.isBroken)
        return add("it can't be read. The log says where.");
    // Only for blocks with a file of their own in that folder: block swap belongs in
    // triggers/swap.json.
    if (block.file.starts_with("triggers/") && block.file != "triggers/" + block.key + ".json")
        add("its file has another name. Give both the same.");
    for (auto& trigger : block.triggers) {
        // One line for each trigger, however many of its conditions are incomplete.
        if (std::ranges::any_of(trigger.conditionsSequence, LacksChild))
            add("trigger " + trigger.key + ": an And, Or or Not lacks a condition. Add it, or take the joint away.");
        if (std::ranges::any_of(trigger.conditionsSequence, IsDeaf))
            add("trigger " + trigger.key +
                ": it never hears an event that stands in a Not, or in a joint inside "
                "another. Write conditions one after the other instead.");
    }
    try {
        // Built only to see whether it throws, and dropped at once. The first exception ends it,
        // so a block with two unknown names shows the second only after the first is mended.
        TriggerBlock().Init(block, NoParameters());
    } catch (const std::logic_error& error) {
        add(std::string(error.what()) + ". Mend the name, or add it to kinds/TriggerVocabulary.h.");
    }
}

}

Faults FindFaults(const TriggersDB& db) {
    Faults faults;
    auto& info = db.info;
    // An event that the game knows but the database doesn't declare is no fault. With parameters
    // it is, as they need a start value.
    CompareNames<TriggerEvents>(info.events, "events", false, faults);
    CompareNames<TriggerIntParameters>(Keys(info.intValues), "intValues", true, faults);
    CompareNames<TriggerFloatParameters>(Keys(info.floatValues), "floatValues", true, faults);
    CompareNames<TriggerBoolParameters>(Keys(info.boolValues), "boolValues", true, faults);
    CompareNames<TriggerStringParameters>(Keys(info.stringValues), "stringValues", true, faults);
    CompareNames<TriggerSetParameters>(Keys(info.setValues), "setValues", true, faults);

    std::set<std::string> keys;
    std::set<int> indices;
    for (auto& block : info.blocks) {
        // Blocks and triggers share this set; the word in front keeps a block and a trigger of the
        // same name from clashing. Trigger keys must differ across all blocks, not just within
        // one.
        if (!keys.insert("block " + block.key).second)
            faults.push_back(
                block.file + ": block " + block.key + " stands here twice. Only the first counts: remove one.");
        // The index of a broken block is neither compared nor remembered, so it can't put the
        // blame on a sound one.
        if (!block.isBroken && !indices.insert(block.index).second)
            faults.push_back(block.file + ": block " + block.key + ": another block has its index " +
                std::to_string(block.index) + ", and reports couldn't tell them apart. Choose a free one.");
        for (auto& trigger : block.triggers)
            if (!keys.insert(trigger.key).second)
                faults.push_back(block.file + ": block " + block.key + ": there is another trigger " + trigger.key +
                    ". Rename one.");
        CheckBlock(block, faults);
    }

    TriggersDBValidator validator;
    // The answer itself isn't needed: the two lists say it all. They run in parallel, the file at
    // i belonging to the error at i.
    validator.IsValid(db);
    for (std::size_t i = 0; i < validator.ValidationErrors.size(); ++i)
        faults.push_back(validator.FaultyFiles[i] + ": " + validator.ValidationErrors[i] +
            ". Declare it in triggers.json, or mend the name.");
    return faults;
}

}
