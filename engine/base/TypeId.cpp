/*
 * Derives the dotted and the short name of a type from its full C++ name.
 */
#include "engine/base/TypeId.h"

namespace Engine {

std::string TypeId::FullName() const {
    std::string text;
    for (std::size_t i = 0; i < name.size(); ++i)
        if (name.substr(i, 2) == "::") {
            text += '.';
            ++i;
        } else
            text += name[i];
    return text;
}

std::string_view TypeId::ShortName() const {
    // Searching back from '<' turns A::B<C::D> into B<C::D>.
    auto at = name.rfind("::", name.find('<'));
    return at == name.npos ? name : name.substr(at + 2);
}

}
