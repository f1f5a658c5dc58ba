// Seen first by every test: what differs is printed by its names, where GoogleTest would show bytes.
#pragma once
#include "engine/base/Json.h"
#include "engine/base/Math.h"
#include <gtest/gtest.h>

namespace Engine::Testing {

// Either way of printing counts: a stream operator, or a PrintTo that takes the value and a stream
// pointer.
template <class T>
concept PrintsItself = requires(const T& value, std::ostream& out) { out << value; } ||
    requires(const T& value, std::ostream& out) { PrintTo(value, &out); };
template <class T>
concept HasText = requires(const T& value) { std::string(value.ToString()); };
template <class T, class... Any>
concept IsOneOf = (std::same_as<T, Any> || ...);
// The four math types count by being listed here, whether or not they have a Reflect.
template <class T>
concept HasNames = requires(T& value, Members& into) { value.Reflect(into); } ||
    requires(T value) { DescribeEnum(value); } || IsOneOf<T, Vec2, Vec3, Vec4, Color>;

}

namespace testing::internal {

// Types with a printer of their own are left out, so GoogleTest keeps using that one.
template <class T>
    requires((Engine::Testing::HasText<T> || Engine::Testing::HasNames<T>) && !Engine::Testing::PrintsItself<T>)
class UniversalPrinter<T> {
public:
    static void Print(const T& value, std::ostream* out) {
        // A type with both text and names prints its text.
        if constexpr (Engine::Testing::HasText<T>)
            *out << value.ToString();
        else
            *out << Engine::ToJson(value);
    }
};

}
