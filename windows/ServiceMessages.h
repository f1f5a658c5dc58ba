#pragma once
#include "engine/base/Object.h"
#include "framework/core/Names.h"

namespace Bramblewick {

class AuthorizationController;
class UiManager;
struct PublisherGeneral;

// What the services have to say to the player: that his game is too old to play online.
class ServiceMessages : public Object {
public:
    void OnInjected() override;

private:
    void ShowOutdated();

    Dependency<AuthorizationController> authorization{this};
    Dependency<UiManager> uiManager{this};
    Dependency<PublisherGeneral> publisher{this};
};

}
