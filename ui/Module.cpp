#include "framework/core/Injectables.h"
#include "ui/Blur.h"
#include "ui/Bubble.h"
#include "ui/DefaultUiManager.h"
#include "ui/DynamicAssetLoader.h"
#include "ui/EventInterceptionOverlay.h"
#include "ui/KeepsBright.h"
#include "ui/PicturesAhead.h"
#include "ui/StandaloneWindow.h"
#include "ui/StepsAside.h"
#include "ui/SystemWindow.h"
#include "ui/TriggerUnlockableElement.h"
#include "ui/UiCanvas.h"
#include "ui/WindowLoader.h"

namespace Bramblewick {

void UiModule(Injectables& module) {
    module.SingletonAsset<DynamicAssetSettings>("DynamicAssetSettings", "interface/base");
    module.SingletonAsset<DialogManagerSettings>("DialogManagerSettings", "interface/base");
    module.Singleton<DynamicAssetLoader, IAssetLoader>();
    module.PerResolution<PanelManager>();
    module.PerResolution<DialogManagerController>();
    module.Singleton<DefaultUiManager, UiManager>();
    module.SceneObject<EventInterceptionOverlay>();
    module.SceneObject<UiCanvas>();
    module.SceneObject<ScreenSpaceAnimalDialog>();

    module.Component<DialogManager, CachingUiHub, Blackout, Blur, UiCanvas>();
    module.Component<WindowBehaviour, SubmitButton, CancelButton, SystemWindow>();
    module.Component<ScreenSpaceAnimalDialog, ScreenSpaceInterfaceDialog, ScreenSpaceInterfaceRewardsDialog>();
    module.Component<PanelBehaviour, EventInterceptionOverlay, TriggerUnlockableElement, PicturesAhead,
        PicturesOfContent, StepsAside, KeepsBright, BrightCounters, WindowLoader>();
    module.Component<StandaloneWindow, NoInternetStandaloneWindow, InsufficientSpaceStandaloneWindow>();
}

}
