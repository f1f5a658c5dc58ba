#pragma once
#include "framework/core/Core.h"
#include "framework/core/Offered.h"
#include "framework/link/Auth.h"
#include "framework/link/RpcSystem.h"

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
    Dependency<Lodestar::RpcSystem> rpcSystem{this};
    Dependency<Lodestar::Auth> auth{this};
    Offered<SocialLogin> social{this};
    bool oldVersionWindowVisible = false;
};

}
