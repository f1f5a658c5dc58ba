#pragma once
#include "engine/time/Routine.h"
#include "framework/core/PlayerState.h"
#include "services/Analytics.h"
#include "services/GameStart.h"

namespace Bramblewick::Farm {

// Brings the player home: to the scene of his farm. Offered as the transfer "MyFarm", and to the loading scene.
class MyFarmLoader : public Object, public SceneTransferProvider, public GameStart::Farm {
public:
    void OnInjected() override;
    void LoadMyFarm() override;  // as soon as no other scene is on its way
    void Transfer() override { LoadMyFarm(); }

private:
    Engine::Routine Go();
    Engine::RoutineHandle going;
    Dependency<SceneLoading::SceneLoader> sceneLoader{this};
    Dependency<PlacementIntegrator> placements{this};
};

}
