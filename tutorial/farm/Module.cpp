#include "tutorial/farm/FarmTutorialController.h"
#include "tutorial/farm/FirstStart.h"

namespace Bramblewick {

void FarmTutorialModule(Injectables& module) {
    using namespace Tutorial;
    module.Component<FarmTutorialController>();
    module.Record<FirstAnimalBuyBlock, TutorialBlock>();
}

}
