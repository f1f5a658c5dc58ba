#pragma once
#include "engine/base/Reflect.h"
#include "services/sdk/LocalSdk.h"

namespace PublisherSdk {

// Accounts of the local server, for signing in: the same name on two devices is the same player. The console
// says who signs in next, and can let it fail: SocialAccount NAME, SocialError TEXT
class LocalSocial : public Object {
public:
    void OnInjected() override;

private:
    struct State {
        std::string account = "player";  // who signs in next
        bool signedIn = false;
        std::string error;  // why signing in fails; empty: it doesn't
        REFLECT(account, signedIn, error)
    };
    void SignIn();
    void SignOut();
    std::string Id() const { return state.signedIn ? "local-account-" + state.account : std::string(); }

    Dependency<LocalSdk> sdk{this};
    State state;
};

}
