#pragma once
#include "framework/core/Log.h"

namespace Lodestar {

struct CheckingException : std::runtime_error {
    CheckingException() : std::runtime_error("") {}
    using std::runtime_error::runtime_error;
};
struct ArgumentException : std::invalid_argument {
    using std::invalid_argument::invalid_argument;
};
struct InvalidOperationException : std::logic_error {
    using std::logic_error::logic_error;
};

// Preconditions: Check::True(count > 0, "No animals in {0}", farm). A failed one throws a CheckingException, or the
// type that is named: Check::NotNull<ArgumentException>(name, "No name"). The message is only made then.
class Check {
public:
    template <class E = CheckingException, class... A>
    static void True(bool actual, std::string_view message, const A&... values) {
        if (!actual) [[unlikely]]
            throw E(Log::FormatValues(message, {LogValue(values)...}));
    }
    template <class E = CheckingException, class... A>
    static void False(bool actual, std::string_view message, const A&... values) {
        True<E>(!actual, message, values...);
    }
    // Pointers, handles, optional values, callbacks: whatever tests false when empty.
    template <class E = CheckingException, class P, class... A>
    static void NotNull(const P& actual, std::string_view message, const A&... values) {
        True<E>(bool(actual), message, values...);
    }
    template <class E = CheckingException, class P, class... A>
    static void IsNull(const P& actual, std::string_view message, const A&... values) {
        True<E>(!actual, message, values...);
    }
    template <class E> [[noreturn]] static void Throw(const std::string& message) { throw E(message); }
};

}

namespace Bramblewick {

struct CheckingException : Lodestar::CheckingException {
    using Lodestar::CheckingException::CheckingException;
};
class Check : public Lodestar::Check {};

}
