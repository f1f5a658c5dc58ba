#pragma once
#include <string>
#include <string_view>

// Types as keys: the address of typeId<T>. T may be only declared, so that rooms which refer to each
// other in circles include none of each other's headers.
namespace Engine {

struct TypeId {
    std::string_view name;               // "Bramblewick::Match3::Chip"
    std::string FullName() const;        // "Bramblewick.Match3.Chip", as messages and stored texts write it
    std::string_view ShortName() const;  // "Chip"
};

template <class T> constexpr std::string_view NameOf() {
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find("T = ") + 4);
    return text.substr(0, text.find_last_of(']'));
}
template <class T> inline constexpr TypeId typeId{NameOf<T>()};
using Key = const TypeId*;

}
