#pragma once
#include "framework/core/Names.h"
#include <cstdint>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

// The way to the publisher's own library, which is not part of the game: calls go out by name, and what comes
// later comes as messages by name (NotificationCenter.h).
namespace PublisherSdk {

using namespace Engine;

// What goes in and comes out; monostate: nothing.
using NativeValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string,
    std::vector<float>, std::vector<std::int64_t>, std::vector<std::string>>;
using NativeArguments = std::vector<NativeValue>;

struct NativeError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class NativeBridge {
public:
    // Throws NativeError when there is no such method, or when it fails.
    virtual NativeValue CallStatic(
        const std::string& className, const std::string& method, const NativeArguments& arguments) = 0;

protected:
    ~NativeBridge() = default;
};

}
