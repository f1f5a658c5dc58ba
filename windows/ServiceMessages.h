#pragma once
#include "engine/base/Object.h"
#include "framework/core/Names.h"

namespace Lodestar {
class LocalStorage;
}

namespace Bramblewick {

class AuthorizationController;
class UiManager;
struct PublisherGeneral;

// What the services have to say to the player: that his game is too old to play online, or can't be saved.
class ServiceMessages : public Object {
public:
    void OnInjected() override;

private:
    void ShowOutdated();
    void ShowUnsaved();  // once

    Dependency<AuthorizationController> authorization{this};
    Dependency<UiManager> uiManager{this};
    Dependency<PublisherGeneral> publisher{this};
    Dependency<Lodestar::LocalStorage> disk{this};
    bool hasShownUnsaved = false;
};

}
