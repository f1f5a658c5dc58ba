#pragma once
#include "engine/base/Object.h"
#include "services/Notifications.h"

namespace Bramblewick {

class AuthorizationController;
class UiManager;
struct PublisherGeneral;

// What the services have to say to the player: that his game is too old to play online, and whether he wants reminders.
class ServiceMessages : public Object, public NotificationProposal {
public:
    void OnInjected() override;
    void Propose(Callback<> onAccepted) override;

private:
    void ShowOutdated();

    Dependency<AuthorizationController> authorization{this};
    Dependency<UiManager> uiManager{this};
    Dependency<PublisherGeneral> publisher{this};
};

}
