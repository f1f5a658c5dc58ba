#pragma once
#include "engine/base/Json.h"
#include "framework/core/Names.h"

namespace Lodestar {

// One call, from the client to the server or back: [component, method, argument] on the wire.
struct Invocation {
    std::string componentName, methodName;
    Engine::JsonText methodParams;  // of any record, or a text
    std::string ToLog() const;      // "component.method(argument)", with what is secret left out
};

struct NoArguments {  // a call without data still carries an argument
    REFLECT()
};

// A JSON text, or a beginning of one, for the log: ids, tokens, names and saves are replaced. Cut at about `limit`
// characters.
std::string WithoutSecrets(std::string_view json, std::size_t limit = 2000);

}
