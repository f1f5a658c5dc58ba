#pragma once
#include <string>

namespace Engine {

// Whether the device could reach that address at all: it is in a network, or the address is its own.
bool IsNetworkReachable(const std::string& url);

}
