#include "engine/base/Math.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace Engine {

Color Color::Parse(std::string_view text) {
    std::uint32_t bits = 0;
    auto end = text.data() + text.size();
    bool whole = (text.size() == 7 || text.size() == 9) && text[0] == '#';
    if (whole) {
        auto result = std::from_chars(text.data() + 1, end, bits, 16);
        whole = result.ec == std::errc() && result.ptr == end;
    }
    if (!whole)
        throw std::runtime_error("a colour is \"#RRGGBB\" or \"#RRGGBBAA\", not \"" + std::string(text) + "\"");
    if (text.size() == 7)
        bits = bits << 8 | 0xff;
    auto part = [bits](int shift) { return float(bits >> shift & 0xff) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

std::string Color::ToText() const {
    std::string text = "#";
    for (float part : {r, g, b, a}) {
        int value = int(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
        text += "0123456789ABCDEF"[value >> 4];
        text += "0123456789ABCDEF"[value & 15];
    }
    return text;
}

Color Lerp(Color from, Color to, float t) {
    auto mix = [t](float x, float y) { return x + (y - x) * t; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

template <class V> static void DescribeVector(Type& type) {
    type.kind = Type::Kind::Tuple;
    type.element = &TypeOf<float>;
    type.each = [](const void* vector, void* context, Type::Visit visit) {
        for (int i = 0; i < V::length(); ++i)
            visit(context, nullptr, &(*static_cast<const V*>(vector))[i]);
    };
    type.add = [](void* vector, std::size_t index, void*, void (*)(void*, void*)) -> void* {
        return index < std::size_t(V::length()) ? &(*static_cast<V*>(vector))[int(index)] : nullptr;
    };
    type.clear = [](void* vector) { *static_cast<V*>(vector) = V(0); };
}
void Reflection<Vec2>::Describe(Type& type) { DescribeVector<Vec2>(type); }
void Reflection<Vec3>::Describe(Type& type) { DescribeVector<Vec3>(type); }
void Reflection<Vec4>::Describe(Type& type) { DescribeVector<Vec4>(type); }

void Reflection<Color>::Describe(Type& type) {
    type.kind = Type::Kind::Custom;
    type.toText = [](const void* color, std::string& out) { out += static_cast<const Color*>(color)->ToText(); };
    type.fromText = [](void* color, std::string_view text) { *static_cast<Color*>(color) = Color::Parse(text); };
}

}
