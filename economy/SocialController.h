#pragma once
#include "engine/time/Routine.h"
#include "framework/core/Core.h"
#include "framework/core/Reference.h"
#include "framework/core/SagaInfo.h"
#include "services/sdk/SocialBridge.h"

namespace Lodestar {
class CloudStorage;
class IRpcClient;
class LoginInfo;
struct ServerCopy;
class User;
}
namespace PublisherSdk {
class NotificationCenter;
class publisherSocial;
}
namespace Bramblewick {
class Analytics;
class UiManager;
namespace Farm {
class FarmViewEventQueue;
}
namespace User {
class UserController;
class UserSettingsContainer;
}
}

namespace Bramblewick::Publisher {
class PublisherSettings;
}

namespace Bramblewick::Social {

enum class ShareEvent : std::int32_t { LevelComplete, HardLevelComplete, LevelUp };

// Ties the player's progress to an account, so that he finds it on every device. The first time brings a present.
class SocialController : public Object {
public:
    Event<> onSocialStateChanged;         // signed in or out, or the present was taken
    Event<> onLoginCompleteSuccessfully;  // a sign-in was dealt with
    Event<> onFirstLogin;                 // the progress belongs to the account now

    void Login();
    void Logout();
    void PresentProfile();
    bool IsLoggedIn() const;
    bool HasSignedOutHere() const;  // somebody, at some time: he may want to come back
    bool PromisesPresent() const;   // for signing in: not once somebody who has had it has signed out here
    bool CanShare() const;          // there is a page to lead others to
    // Offers the player to tell others of it. done comes once, whatever the library does; true: it was shared.
    void ShareLink(ShareEvent event, Callback<bool> done);
    void OnLoggedIn();  // once in a run of the game
    void TryReplaceLocalUserId(const std::string& newId);
    void OnInjected() override;

private:
    void LoginStatusChanged(LoginStatus status, const std::string& error);
    void LoginComplete();
    void PayWhatIsOwed();
    void GivePresent(Callback<> done = {});  // once for each player
    void LogoutComplete();
    Engine::Routine LeaveAccount();
    void AddCommands();
    void Listen();
    void AskAgain();
    std::string WordsFor(ShareEvent event) const;
    Engine::Routine GiveUpSharing();
    void EndSharing(bool shared);

    Dependency<Core> core{this};
    Dependency<Lodestar::User> user{this};
    Dependency<Lodestar::CloudStorage> storage{this};
    Dependency<Lodestar::ServerCopy> serverCopy{this};
    Dependency<Lodestar::IRpcClient> rpcClient{this};
    Dependency<Lodestar::LoginInfo> login{this};
    Dependency<Analytics> analytics{this};
    Dependency<UiManager> uiManager{this};
    Dependency<User::UserSettingsContainer> settings{this};
    Dependency<User::UserController> player{this};
    Dependency<PublisherSdk::publisherSocial> social{this};
    Dependency<SocialBridge> bridge{this};
    Dependency<PublisherSdk::NotificationCenter> center{this};
    Dependency<Publisher::PublisherSettings> publisher{this};
    Dependency<SagaInfo> saga{this};
    Reference<Farm::FarmViewEventQueue> queue{this};
    Callback<bool> sharing;
    Engine::RoutineHandle sharingEnds;
    bool alreadyLoggedIn = false;
    std::string askedFor;  // the account that the progress is to belong to, until the server has answered
};

}

namespace Bramblewick {
using Social::SocialController;
}
