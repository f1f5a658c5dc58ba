#include "services/NetworkConnection.h"

namespace Bramblewick {

void NetworkConnection::OnInjected() {
    rpcClient->OnConnectionLost.Add(this, [this] { SetState(false); });
    rpcClient->OnConnectionRestored.Add(this, [this] { SetState(true); });
}

void NetworkConnection::SetState(bool connected) {
    hasConnection = connected;
    OnConnectionStateChanged(connected);
}

bool NetworkConnection::HasConnection() const {
    return hasConnection && IsNetworkReachable(core->config().MainHttpRpcClient.serverUrl);
}

}
