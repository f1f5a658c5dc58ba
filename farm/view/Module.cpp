/*
 * Registers the farm view's classes for injection, scene objects along with the interfaces they
 * answer to.
 */
#include "farm/view/CloseUpBackdrop.h"
#include "farm/view/FarmAI.h"
#include "farm/view/FarmIndicatorsController.h"
#include "farm/view/FarmView.h"
#include "farm/view/FarmViewEventsController.h"
#include "farm/view/FarmVisibilityController.h"
#include "farm/view/FarmZoomController.h"
#include "farm/view/ManualBatcher.h"
#include "farm/view/SlotVisits.h"
#include "framework/core/Injectables.h"

namespace Bramblewick {

void FarmViewModule(Injectables& module) {
    module.SceneSingleton<Farm::FarmViewEventsController, Farm::FarmViewEventQueue>();
    module.SceneObject<Farm::FarmView, Farm::FarmView, Farm::FarmViewAnimalsInfo, Farm::FarmViewAnimalsHandler,
        Farm::FarmViewBuildingsHandler, Farm::FarmViewMiscHandler>();
    // Only the interface is listed here, so code that needs the zoom should ask for
    // FarmZoomHandler.
    module.SceneObject<Farm::FarmZoomController, Farm::FarmZoomHandler>();
    module.SceneObject<Farm::FarmVisibilityController, Farm::FarmVisibilityHandler>();
    module.SceneObject<Farm::FarmIndicatorsController, Farm::FarmViewIndicatorsHandler>();
    module.SceneObject<Farm::CloseUpBackdrop>();
    module.Component<Farm::CloseUpBackdrop, Farm::FarmView, Farm::FarmAI, Farm::FarmZoomController,
        Farm::FarmVisibilityController, Farm::FarmIndicatorsController, Farm::SlotVisits>();
    // Not bound to a scene like the entries above: it keeps its container through scene changes
    // and empties itself when a scene has loaded.
    module.Singleton<Farm::ManualBatcher>();
}

}
