#pragma once
#include "triggers/TriggersDB.h"

namespace Bramblewick::Triggers {

// Finds conditions that name what the database doesn't declare. Asked by tests; the game never does.
class TriggersDBValidator {
public:
    bool IsValid(const TriggersDB& database);
    std::optional<std::string> ValidationError;  // all of the last check, joined
    std::vector<std::string> ValidationErrors;
    std::vector<std::string> FaultyFiles;  // of each error, where its block stands

private:
    using Names = std::vector<std::string>;
    void Check(const TriggersDB::Condition& condition);
    void CheckChild(const char* label, const std::unique_ptr<TriggersDB::Condition>& child);
    void Require(const Names& known, const std::string& name, const char* message);
    Names ValidationStack;  // where the condition stands, from its block inwards
    std::string file;
    Names possibleEvents, possibleInts, possibleFloats, possibleBools, possibleStrings, possibleSets, possibleTriggers;
};

}
