#include "framework/core/Injectables.h"
#include "ui/DefaultUiManager.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/StandaloneWindow.h"
#include "ui/UiCanvas.h"

namespace Bramblewick {

void UiModule(Injectables& module) {
    module.PerResolution<PanelManager>();
    module.Singleton<DefaultUiManager, UiManager>();
    module.SceneObject<EventInterceptionOverlay>();
    module.SceneObject<UiCanvas>();
    module.Component<PanelBehaviour, EventInterceptionOverlay, UiCanvas>();
    module.Component<StandaloneWindow, ChoiceStandaloneWindow, NoInternetStandaloneWindow,
        InsufficientSpaceStandaloneWindow>();
}

}
