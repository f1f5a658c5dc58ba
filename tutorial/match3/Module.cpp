#include "tutorial/match3/LevelFilm.h"
#include "tutorial/match3/Match3TutorialController.h"

namespace Bramblewick {

void Match3TutorialModule(Injectables& module) {
    using namespace Tutorial;
    module.SceneObject<Match3TutorialController>();
    module.Component<Match3TutorialController, LevelFilm>();
    module.Singleton<Match3Tutorials, LevelTutorials>();
}

}
