#include "framework/core/Injectables.h"
#include "ui/loading/LoaderCardController.h"
#include "ui/loading/SceneLoaderWindow.h"

namespace Bramblewick {

void UiLoadingModule(Injectables& module) {
    module.Component<SceneLoaderWindow, ProgressBarHint, LoaderCard, LoaderCardController>();
}

}
