#pragma once
#include "engine/net/Network.h"
#include "framework/core/CrashPolicy.h"
#include "framework/link/IRpcClient.h"

namespace Bramblewick {

// Whether the game may offer what needs its server.
class NetworkConnection : public Object, public ConnectionState {
public:
    Event<bool> OnConnectionStateChanged;  // with every answered heartbeat, also when nothing has changed
    void OnInjected() override;
    bool HasConnection() const override;
    static bool IsNetworkAvailable() { return Engine::IsNetworkAvailable(); }  // of any kind

private:
    void SetState(bool connected);
    Dependency<IRpcClient> rpcClient{this};
    Dependency<Core> core{this};
    bool hasConnection = false;
};

}
