#include "farm/view/ui/AnimalLevelProgressIndicator.h"
#include "farm/view/ui/FarmPanel.h"
#include "farm/view/ui/PlayMatch3Button.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmUiModule(Injectables& module) {
    module.SceneObject<Farm::UI::FarmPanel>();
    module.Component<Farm::UI::FarmPanel, Farm::UI::PlayMatch3Button, AnimalLevelProgressIndicator>();
}

}
