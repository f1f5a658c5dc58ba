#pragma once
#include "engine/base/Json.h"
#include "framework/core/Names.h"

namespace Lodestar {

// Turns a record into compact JSON text and back, by the rules of engine/base/Json.h. A type gets a text form of its
// own by a Reflection<T>.
class SerializationProvider {
public:
    template <class T> std::string serialize(const T& value) { return Serialize(Engine::TypeOf<T>(), &value); }
    template <class T> T deserialize(std::string_view text) {  // throws JsonError
        T value{};
        Deserialize(Engine::TypeOf<T>(), &value, text);
        return value;
    }
    virtual std::string Serialize(
        const Engine::Type& type, const void* value, std::string buffer = {}) = 0;  // see WriteJson
    virtual void Deserialize(
        const Engine::Type& type, void* value, std::string_view text, std::string_view source = {}) = 0;

protected:
    ~SerializationProvider() = default;
};

}

namespace Bramblewick {
using Lodestar::SerializationProvider;
}
