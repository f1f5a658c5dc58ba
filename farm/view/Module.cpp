#include "farm/view/FarmAI.h"
#include "farm/view/FarmView.h"
#include "farm/view/FarmViewEventsController.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmViewModule(Injectables& module) {
    module.SceneSingleton<Farm::FarmViewEventsController, Farm::FarmViewEventQueue>();
    module.SceneObject<Farm::FarmView>();
    module.Component<Farm::FarmView, Farm::FarmAI>();
}

}
