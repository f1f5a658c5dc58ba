#pragma once
#include <string>

namespace Engine {

bool IsNetworkAvailable();  // the device is in a network of any kind
// Whether it could reach that address at all: there is a network, or the address is the device's own.
bool IsNetworkReachable(const std::string& url);

}
