#include "engine/base/ClassName.h"
#include <cstdlib>
#include <cxxabi.h>

namespace Engine {

std::string ClassName(const std::type_info& type) {
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : type.name();
}

}
