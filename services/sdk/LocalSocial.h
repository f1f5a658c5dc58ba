#pragma once
#include "engine/base/Reflect.h"
#include "framework/core/Offered.h"
#include "services/sdk/LocalSdk.h"

namespace Bramblewick {
struct PlatformDialog;
}

namespace PublisherSdk {

// Test accounts, for signing in. Each has a random secret, without which its name opens nothing; they are kept in
// account.json, and whoever copies that to another device of the same game server is the same player there. What a real
// library shows on pages of its own it asks in a dialog, which says what it is. No post leaves this device: the console
// lists them. It also says who signs in next, and can let it all fail: SocialAccount NAME, SocialError TEXT,
// SocialPosts
class LocalSocial : public Object {
public:
    void OnInjected() override;

private:
    struct State {
        std::string account;                         // who signs in next
        std::map<std::string, std::string> secrets;  // by account
        bool signedIn = false;
        std::string error;  // why signing in and sharing fail; empty: they don't
        std::vector<std::string> posts;
        REFLECT(account, secrets, signedIn, error, posts)
    };
    void OfferCommands();
    void SignIn();
    void SignOut();
    void ShowProfile();
    void Share(const std::string& words, const std::string& address);
    void Post(const std::string& words);
    // Without anybody who can show the question the answer is yes.
    void Ask(const char* question, const std::string& about, const char* yes, const char* no,
        std::function<void(bool)> onAnswer, bool back = false);
    void Keep() const;
    std::string Id() const { return state.signedIn ? state.secrets.at(state.account) : std::string(); }

    Dependency<LocalSdk> sdk{this};
    Lodestar::Offered<Bramblewick::PlatformDialog> dialog{this};
    State state;
};

}
