#include "framework/core/Injectables.h"
#include "ui/DefaultUiManager.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/StandaloneWindow.h"

namespace Bramblewick {

void UiModule(Injectables& module) {
    module.PerResolution<PanelManager>();
    module.Singleton<DefaultUiManager, UiManager>();
    module.SceneObject<EventInterceptionOverlay>();
    module.Component<PanelBehaviour, EventInterceptionOverlay>();
    module.Component<StandaloneWindow, ChoiceStandaloneWindow, NoInternetStandaloneWindow,
        InsufficientSpaceStandaloneWindow>();
}

}
