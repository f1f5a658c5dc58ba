#include "match3/view/Module.h"
#include "framework/core/Injectables.h"
#include "match3/view/hud/BoosterPhrase.h"
#include "match3/view/hud/HudSettings.h"
#include "match3/view/hud/Match3DebugWindow.h"
#include "match3/view/hud/Match3Hud.h"
#include "match3/view/hud/Pause.h"

namespace Bramblewick {

void Match3HudModule(Injectables& module) {
    using namespace Match3::View;
    module.SceneSingletonAsset<GoalSettings>("View/GoalSettings");
    module.SceneSingletonAsset<ExtraGoalSettings>("View/ExtraGoalSettings");
    module.SceneSingletonAsset<TeleportSettingsImplementation, TeleportViewSettings>("View/TeleportSettings");
    module.SceneObject<HintPanel>();
    module.Component<GoalIndicator, GoalsWithCounter, MovesCounter, LevelNumber, LevelInfo, LevelCompletePhrase,
        ShufflePhrase, FinalCascadeSkipPanel, CoinsPanel, HintPanel, HiddenOnFinishBehaviour, Match3Interface,
        Match3Hud, Match3DebugWindow, Pause, Boosters, BoosterButton, BoosterPhrase, FreeBooster>();
}

}
