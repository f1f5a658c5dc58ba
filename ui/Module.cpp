#include "framework/core/Injectables.h"
#include "ui/DefaultUiManager.h"

namespace Bramblewick {

void UiModule(Injectables& module) {
    module.PerResolution<PanelManager>();
    module.Singleton<DefaultUiManager, UiManager>();
    module.Component<PanelBehaviour>();
}

}
