#pragma once
#include "framework/core/Core.h"
#include "framework/persistence/Auth.h"
#include "framework/persistence/RpcSystem.h"

namespace Bramblewick {

// Offered by the publisher's social login. Without it, or as long as nobody is signed in, the player is a guest with an
// id of this installation.
struct SocialLogin {
    virtual std::string CurrentSocialId() const = 0;  // empty: nobody
    virtual void PresentSignIn() = 0;
};

// Logs the player in as soon as the game's services are there.
class AuthorizationController : public Object {
public:
    Event<> onClientOutdated;  // once: the server no longer serves this version
    void OnInjected() override;
    void SignIn();

private:
    SocialLogin* Social() const;
    Dependency<Lodestar::RpcSystem> rpcSystem{this};
    Dependency<Lodestar::Auth> auth{this};
    Dependency<Core> core{this};
    bool oldVersionWindowVisible = false;
};

}
