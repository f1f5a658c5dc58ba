#pragma once
#include "engine/base/Object.h"
#include "services/sdk/NativeBridge.h"
#include <optional>

namespace PublisherSdk {

using OptionalText = std::optional<std::string>;

// One class of the publisher's library, as the game calls it. Each operation is one call:
//     std::int64_t sessionCount() const { return Call<std::int64_t>("sessionCount"); }
// Nothing is tried again, logged or caught here: what fails reaches the caller.
class NativeArea : public Object {
protected:
    explicit NativeArea(const char* name) : className(name) {}

    // Answer: one of NativeValue's types, OptionalText for a text that may be missing, or void.
    template <class Answer = void, class... A> Answer Call(const char* method, const A&... arguments) const {
        auto answer = bridge->CallStatic(className, method, {ToNative(arguments)...});
        if constexpr (std::is_same_v<Answer, OptionalText>) {
            if (std::holds_alternative<std::monostate>(answer))
                return std::nullopt;
            return Expect<std::string>(answer, method);
        } else if constexpr (!std::is_void_v<Answer>)
            return Expect<Answer>(answer, method);
    }

    // For what the library has only on other devices.
    [[noreturn]] void NotImplemented(const char* operation) const;

private:
    template <class T> static NativeValue ToNative(const T& value) { return value; }
    static NativeValue ToNative(const OptionalText& text) { return text ? NativeValue(*text) : NativeValue(); }
    template <class T> T Expect(NativeValue& answer, const char* method) const {
        if (auto* value = std::get_if<T>(&answer))
            return std::move(*value);
        WrongAnswer(method);
    }
    [[noreturn]] void WrongAnswer(const char* method) const;

    const char* className;
    Dependency<NativeBridge> bridge{this};
};

}
