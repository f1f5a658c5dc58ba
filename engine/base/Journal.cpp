/*
 * Hands messages to the listeners of onMessage, with an optional echo to standard error first, and
 * turns a caught exception into such a message without letting a listener's failure out.
 */
#include "engine/base/Journal.h"
#include <cstdio>

namespace Engine {

void Journal::Write(Severity severity, const std::string& text) {
    // Indexed by the value of Severity, so the order must stay that of the enumeration.
    static constexpr const char* marks[] = {"", "warning: ", "error: ", "exception: "};
    if (echo && severity != Severity::Info)
        std::fprintf(stderr, "%s%s\n", marks[int(severity)], text.c_str());
    onMessage(severity, text);
}

void Journal::Exception(const char* where, std::exception_ptr error) {
    std::string text = where;
    try {
        // Rethrowing is how the type is found; the pointer must not be null.
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        text.append(": ").append(e.what());
    } catch (...) {
        text += ": unknown exception";
    }
    try {
        Write(Severity::Exception, text);
    } catch (const std::exception& e) {  // a listener failed: the boundary holds all the same
        std::fprintf(stderr, "exception: %s\nexception: a listener of the journal: %s\n", text.c_str(), e.what());
    } catch (...) {
        std::fprintf(stderr, "exception: %s\nexception: a listener of the journal\n", text.c_str());
    }
}

}
