#pragma once
#include <string>

namespace Engine {

// From now on a crash in machine code, such as an access to no memory in any thread, leaves its signal and the
// functions that led there in this folder before the program ends by that signal. At the next call they stand in its
// "crash.log", the last one first, behind those of earlier crashes.
void KeepTraceOfCrash(const std::string& folder);

// The same for an exception that ends the program, where it is handled.
void KeepTraceOfException();

// The functions that led to the exception that is being handled; empty when another thread threw it.
std::string TraceOfException();

}
