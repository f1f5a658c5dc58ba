#pragma once
#include "engine/base/Event.h"
#include <exception>

namespace Engine {

enum class Severity { Info, Warning, Error, Exception };

// The world's log: everybody writes, the console and the crash policy listen.
class Journal : public Object {
public:
    Event<Severity, const std::string&> onMessage;
    bool echo = false;  // warnings and worse also to standard error
    void Write(Severity severity, const std::string& text);
    void Exception(const char* where, std::exception_ptr error);  // a boundary caught it: "where: what"
};

}
