#pragma once
#include "framework/core/Core.h"
#include "framework/core/Offered.h"
#include "framework/link/Auth.h"
#include "framework/link/RpcSystem.h"
#include "framework/link/ServerCopy.h"
#include "framework/persistence/Storage.h"

namespace Bramblewick {

struct PublisherGeneral;

// Logs the player in as soon as the game's services are there. As long as nobody is signed in with the publisher, or
// the server hasn't heard of it, the player is a guest with an id of this installation.
class AuthorizationController : public Object {
public:
    Event<> onClientOutdated;  // once: the server no longer serves this version
    void OnInjected() override;
    void SignIn();

private:
    Dependency<Lodestar::RpcSystem> rpcSystem{this};
    Dependency<Lodestar::Auth> auth{this};
    Dependency<CloudStorage> storage{this};
    Dependency<Lodestar::ServerCopy> serverCopy{this};
    Offered<PublisherGeneral> publisher{this};
    bool oldVersionWindowVisible = false;
};

}
