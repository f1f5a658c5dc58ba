#pragma once
#include <string>
#include <vector>

namespace Bramblewick {

// Starts a program of the system, found as a shell finds it, and doesn't wait for it. No shell reads the
// arguments. False when there is none of that name.
bool StartProgram(std::vector<std::string> nameAndArguments);

}
