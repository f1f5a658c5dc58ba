#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <vector>

namespace Bramblewick {

// Starts a program of the system, found as a shell finds it, and doesn't wait for it. No shell reads the
// arguments. False when there is none of that name; `failed` is set later, if it ends without success.
bool StartProgram(std::vector<std::string> nameAndArguments, std::shared_ptr<std::atomic<bool>> failed = {});

}
