#include "tutorial/match3/Match3TutorialController.h"

namespace Bramblewick {

void Match3TutorialModule(Injectables& module) {
    using namespace Tutorial;
    module.SceneObject<Match3TutorialController>();
    module.Component<Match3TutorialController>();
    module.Singleton<Match3Tutorials, LevelTutorials>();
}

}
