#pragma once
#include <string>

namespace Engine {

void AppendUtf8(std::string& text, unsigned character);  // half a pair becomes U+FFFD

}
