#pragma once
#include "engine/base/Object.h"
#include "framework/core/Core.h"
#include "framework/core/SceneLoader.h"

namespace Bramblewick {

// Commands of the console for testers: how fast the game goes, an exception on demand, and what the farm's cat says.
// Not a button: the menu's is in CheaterView.
class CheaterButton : public Object {
public:
    void OnInjected() override;

private:
    void SlowDown();
    void SpeedUp();
    float previousTimeScale = 0;  // 0: it goes as it should
    Dependency<Core> core{this};
    Dependency<SceneLoading::SceneLoader> sceneLoader{this};
};

}
