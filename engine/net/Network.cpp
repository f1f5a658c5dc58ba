#include "engine/net/Network.h"
#include <ifaddrs.h>
#include <net/if.h>

namespace Engine {

bool IsNetworkAvailable() {
    ifaddrs* all = nullptr;
    if (::getifaddrs(&all) != 0)
        return true;  // who can't tell, tries
    bool available = false;
    for (auto* one = all; one; one = one->ifa_next) {
        bool address = one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        available |=
            address && one->ifa_flags & IFF_UP && one->ifa_flags & IFF_RUNNING && !(one->ifa_flags & IFF_LOOPBACK);
    }
    ::freeifaddrs(all);
    return available;
}

bool IsNetworkReachable(const std::string& url) {
    for (auto* here : {"://127.", "://localhost", "://[::1]"})
        if (url.find(here) != url.npos)
            return true;
    return IsNetworkAvailable();
}

}
