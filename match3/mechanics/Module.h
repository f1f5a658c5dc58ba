#pragma once
#include "framework/core/Injectables.h"
#include "match3/mechanics/Match3Loader.h"
#include "match3/model/Match3Settings.h"

namespace Engine {
class Console;
}

namespace Bramblewick::Match3 {

class Match3GameController;

// The shared numbers and lists of all levels, as the game's designers set them: Dependency<Match3GameDesign>.
// "GameDesign/Match3Settings" with the timings of "View/AnimationDurationSettings".
class Match3GameDesign : public BaseSettingsAsset, public Match3Assets {
    void OnInjected() override;
};

void AddLevelCommands(
    Engine::Console& console, Match3GameController& game);  // for developers, as long as the level lives

}

namespace Bramblewick {
void Match3Module(Injectables& module);
}
