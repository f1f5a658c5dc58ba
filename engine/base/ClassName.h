#pragma once
#include <string>
#include <typeinfo>

namespace Engine {

std::string ClassName(const std::type_info& type);  // "Bramblewick::Match3::Chip"

}
