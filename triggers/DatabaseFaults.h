#pragma once
#include <string>
#include <vector>

namespace Bramblewick::Triggers {

class TriggersDB;

// Checks the database as a whole, for its authors: names that it doesn't declare or the game's vocabulary
// doesn't know, parameters that it leaves out, keys that come twice, conditions that can't be built. One line
// for each fault: file, block, what is wrong and what cures it.
std::vector<std::string> FindFaults(const TriggersDB& database);

}
