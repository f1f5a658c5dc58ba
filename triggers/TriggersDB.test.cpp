#include "start/TestContent.h"
#include "triggers/DatabaseFaults.h"
#include "triggers/TriggersDBValidator.h"
#include <gtest/gtest.h>

namespace Bramblewick::Triggers {
namespace {

const char* const whole = R"({
  "isActive": true, "future": 1, "events": ["match3_won"],
  "intValues": [{"key": "money", "value": 3}], "setValues": [{"key": "used_interaction_tutorials"}],
  "blocks": [{"key": "first", "isActive": true, "triggers": [
    {"key": "first_0", "indexInBlock": 9, "conditionsSequence": [
      {"type": "Not", "valueKey": "", "neededForReadiness": 1, "comparisonType": "Equals", "intValue": 0, "floatValue": 0.5,
       "boolValue": false, "stringValue": null, "rightHandCondition": null, "leftHandCondition":
      {"type": "Event", "valueKey": "match3_won", "neededForReadiness": 2, "comparisonType": "Equals", "intValue": 0,
       "floatValue": 0.0, "boolValue": false, "stringValue": "", "leftHandCondition": {"type": "Undefined"}, "rightHandCondition": null}}]}]}]})";

std::string Replace(std::string text, std::string_view what, std::string_view by) {
    auto at = text.find(what);
    EXPECT_NE(at, text.npos) << what;
    return text.replace(at, what.size(), by);
}

TEST(TriggersDB, ReadsAndWritesTheSame) {
    auto database = TriggersDB::LoadFromJson(whole);
    auto& block = database.info.blocks.at(0);
    EXPECT_EQ(block.index, -1);
    EXPECT_EQ(block.triggers.at(0).indexInBlock, 0);
    EXPECT_TRUE(database.info.intValues.at(0).resetOnStart);
    EXPECT_FALSE(database.info.setValues.at(0).resetOnStart);
    auto& joint = block.triggers[0].conditionsSequence.at(0);
    EXPECT_EQ(joint.leftHandCondition->neededForReadiness, 2);
    EXPECT_FALSE(joint.stringValue);

    auto text = database.TrySave();
    ASSERT_TRUE(text) << *database.Validator->ValidationError;
    EXPECT_NE(text->find(R"("floatValue": 0.5)"), text->npos) << *text;
    EXPECT_EQ(TriggersDB::LoadFromJson(text).Save(), *text);
}

TEST(TriggersDB, LeavesOutABlockThatItCantReadAndSaysWhy) {
    Engine::World world;
    std::string log;
    world.journal.onMessage.Add(&world.scenes, [&](Engine::Severity, const std::string& text) { log += text + "\n"; });
    struct {
        std::string what, by, reason;
    } broken[] = {
        {R"("intValue": 0, )", "", "intValue"},
        {R"("intValue": 0)", R"("intValue": 0.0)", "intValue"},
        {R"("floatValue": 0.5)", R"("floatValue": 1)", "floatValue"},
        {R"("Equals")", R"("Same")", "Same"},
        {R"("type": "Not")", R"("type": "Maybe")", "Maybe"},
    };
    for (auto& [what, by, reason] : broken) {
        log.clear();
        auto database = TriggersDB::LoadFromJson(Replace(whole, what, by));
        EXPECT_TRUE(database.info.blocks.at(0).isBroken) << what;
        EXPECT_EQ(database.info.intValues.size(), 1u);
        EXPECT_NE(log.find(reason), log.npos) << log;
        EXPECT_NE(log.find("first"), log.npos) << log;
    }
}

TEST(TriggersDB, ReadsNoFilesButThoseOfBlocks) {
    auto read = [](const std::string& file) -> std::optional<std::string> {
        ADD_FAILURE() << file;
        return {};
    };
    for (auto* name : {"../config", "a/b", "a\\\\b", "triggers.json"})
        EXPECT_TRUE(
            TriggersDB::LoadFromJson(std::string("{\"blocks\": [\"") + name + "\"]}", read).info.blocks[0].isBroken);
}

TEST(TriggersDB, TheValidatorNamesEachUnknownKeyWithItsPlace) {
    auto database = TriggersDB::LoadFromJson(Replace(whole, R"(["match3_won"])", "[]"));
    EXPECT_FALSE(database.TrySave());
    EXPECT_EQ(database.Validator->ValidationError, "Event key match3_won inside condition at NOT>first_0>first");
    auto& condition = database.info.blocks[0].triggers[0].conditionsSequence.emplace_back();
    condition.type = ConditionType::IntValue;
    condition.valueKey = "gold";
    condition.intValue = condition.otherParameter;
    condition.stringValue = "silver";
    EXPECT_FALSE(database.TrySave());
    EXPECT_EQ(database.Validator->ValidationErrors,
        (std::vector<std::string>{"Event key match3_won inside condition at NOT>first_0>first",
            "Int key gold inside condition at first>first_0",
            "Right hand int key silver inside condition at first>first_0"}));
    database.info.blocks.clear();
    EXPECT_TRUE(database.TrySave());
    EXPECT_FALSE(database.Validator->ValidationError);
}

// ---- what comes with the game ----

struct AuthoredTriggers : testing::Test {
    TestContent game;
    TriggersDB database;
    AuthoredTriggers() { EXPECT_TRUE(database.Load(AssetLookup::Of(game.world))); }
    std::string Faults() const {
        std::string all;
        for (auto& line : FindFaults(database))
            all += line + "\n";
        return all;
    }
};

TEST_F(AuthoredTriggers, HaveNoFaults) { EXPECT_EQ(Faults(), ""); }

TEST_F(AuthoredTriggers, EventsThatAreNeverHeardAreRefused) {
    using Condition = TriggersDB::Condition;
    auto event = [] {
        auto made = std::make_unique<Condition>();
        made->type = ConditionType::Event;
        made->valueKey = "match3_won";
        return made;
    };
    auto joint = [](ConditionType type, std::unique_ptr<Condition> left, std::unique_ptr<Condition> right) {
        auto made = std::make_unique<Condition>();
        made->type = type;
        made->leftHandCondition = std::move(left);
        made->rightHandCondition = std::move(right);
        return made;
    };
    auto isRefused = [&](std::unique_ptr<Condition> condition) {
        auto& block = database.info.blocks.emplace_back();
        block.key = "test";
        block.triggers.emplace_back().key = "test_0";
        block.triggers[0].conditionsSequence.push_back(std::move(*condition));
        bool found = Faults().find("never hears an event") != std::string::npos;
        database.info.blocks.pop_back();
        return found;
    };
    using enum ConditionType;
    EXPECT_FALSE(isRefused(joint(Or, event(), event())));
    EXPECT_TRUE(isRefused(joint(Not, event(), nullptr)));
    EXPECT_TRUE(isRefused(joint(And, event(), joint(Or, event(), event()))));
}

TEST_F(AuthoredTriggers, FaultsAreNamedWithFileBlockAndCure) {
    database.info.intValues.pop_back();
    for (auto* key : {"shy", "shy"}) {
        auto& block = database.info.blocks.emplace_back();
        block.key = key;
        block.index = 1;
        block.file = "triggers/shy.json";
        auto& trigger = block.triggers.emplace_back();
        trigger.key = "shy_0";
        trigger.conditionsSequence.emplace_back().type = ConditionType::Event;
        trigger.conditionsSequence[0].valueKey = "match3_drawn";
    }
    auto all = Faults();
    for (auto* part : {"triggers.json: used_animal_booster is missing", "Add it to intValues",
             "triggers/shy.json: block shy stands here twice", "another trigger shy_0. Rename",
             "another block has its index 1", "\"match3_drawn\" is not among",
             "Event key match3_drawn inside condition at shy_0>shy. Declare"})
        EXPECT_NE(all.find(part), all.npos) << part << "\n" << all;
}

}
}
