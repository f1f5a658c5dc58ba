#include "framework/core/PlayerState.h"
#include "framework/core/Check.h"
#include "framework/core/TransitionSelectors.h"

namespace Bramblewick {

void PlayerStateImplementation::OnInjected() {
    auto arrive = [this](const std::string& scene) {
        auto next = scene == "AdventureEvent"            ? PlayerLocation::AdventureEvent
            : scene == "Farm" || scene == "TropicalFarm" ? PlayerLocation::Farm
                                                         : location;
        if (next != location)
            lastLocation = std::exchange(location, next);
        if (triggers)
            triggers->SetPlayerLocation(ToText(location));
    };
    sceneLoader->OnBeforeSceneLoaded.Add(this, arrive);
    sceneLoader->OnSceneLoaded.Add(this, arrive);  // some scenes are loaded without the loader
}

void SceneTransferImplementation::GoTo(PlayerLocation location) {
    Check::True(location != PlayerLocation::Nowhere, "The player has not been on a farm or in the event yet");
    core->DiContainer()
        .Resolve<SceneTransferProvider>(location == PlayerLocation::Farm ? "MyFarm" : "AdventureEvent")
        .Transfer();
}

void ScenesModule(Injectables& module) {
    AddTransitionSelectors(module.world);
    module.Singleton<SceneLoader>();
    module.Singleton<PlayerStateImplementation, PlayerState>();
    module.Singleton<SceneTransferImplementation, SceneTransfer>();
}

}
