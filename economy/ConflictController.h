#pragma once
#include "framework/core/Core.h"
#include "framework/link/User.h"

namespace Lodestar {
class Auth;
class IRpcClient;
struct ServerCopy;
}
namespace Bramblewick {
class UiManager;
struct SagaModificator;
namespace User {
class UserController;
}
}

namespace Bramblewick::Conflict {

// Two saves of one player; of each its level, time and diamonds are shown.
struct ConflictData {
    Profile server, local;
    std::optional<int> serversDiamonds;  // perhaps a newer version's, which this one can't read
    int localDiamonds = 0;
};

// Lets the player choose when his save here and that on the server have gone separate ways, and stops a game whose
// account is played elsewhere.
class ConflictController : public Object {
public:
    void OnInjected() override;

private:
    void ConflictDetected(const Profile& profile);                                         // another device has saved
    void ResolveLoginConflict(const Profile& profile, const std::string& newLocalUserId);  // signed in to an older game
    void OnSessionConflict();
    void Next(std::function<void()> step);
    void ShowWindow();
    void Choose(bool servers);
    void Apply(bool servers) { servers ? ApplyServerData() : ApplyLocalData(); }
    void ApplyLocalData();
    void ApplyServerData();

    Dependency<Lodestar::CloudStorage> storage{this};
    Dependency<Lodestar::ServerCopy> serverCopy{this};
    Dependency<UiManager> uiManager{this};
    Dependency<Lodestar::User> user{this};
    Dependency<Lodestar::Auth> auth{this};
    Dependency<SagaModificator> saga{this};
    Dependency<User::UserController> player{this};
    Dependency<Core> core{this};
    Dependency<Lodestar::IRpcClient> rpcClient{this};
    std::optional<Profile> conflictedProfile;
    std::string newLocalUserId;      // only after signing in
    bool readyToWork = false;        // the game has started: windows can open
    bool isPlayedElsewhere = false;  // and he has been told
};

}

namespace Bramblewick {
using Conflict::ConflictData;
}
