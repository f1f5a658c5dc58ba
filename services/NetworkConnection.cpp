#include "services/NetworkConnection.h"
#include <ifaddrs.h>
#include <net/if.h>

namespace Bramblewick {

void NetworkConnection::OnInjected() {
    auto& url = core->config().MainHttpRpcClient.serverUrl;
    serverIsHere = url.find("://127.") != url.npos || url.find("://localhost") != url.npos;
    rpcClient->OnConnectionLost.Add(this, [this] { SetState(false); });
    rpcClient->OnConnectionRestored.Add(this, [this] { SetState(true); });
}

void NetworkConnection::SetState(bool connected) {
    hasConnection = connected;
    OnConnectionStateChanged(connected);
}

bool NetworkConnection::HasConnection() const { return hasConnection && (serverIsHere || IsNetworkAvailable()); }

bool NetworkConnection::IsNetworkAvailable() {
    ifaddrs* all = nullptr;
    if (::getifaddrs(&all) != 0)
        return false;
    bool available = false;
    for (auto* i = all; i; i = i->ifa_next)
        available |= i->ifa_addr && (i->ifa_addr->sa_family == AF_INET || i->ifa_addr->sa_family == AF_INET6) &&
            (i->ifa_flags & (IFF_UP | IFF_RUNNING)) == (IFF_UP | IFF_RUNNING) && !(i->ifa_flags & IFF_LOOPBACK);
    ::freeifaddrs(all);
    return available;
}

}
