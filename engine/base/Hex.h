#pragma once
#include <span>
#include <string>

namespace Engine {

std::string Hex(std::span<const unsigned char> bytes);  // two digits each, in lower case
std::string SecretId();  // 32 such digits that nobody can guess; throws std::runtime_error

}
