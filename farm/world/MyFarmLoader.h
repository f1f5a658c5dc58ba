#pragma once
#include "framework/core/PlayerState.h"
#include "services/GameStart.h"

namespace Bramblewick::Farm {

// Brings the player home: to the scene of his farm. Offered as the transfer "MyFarm", and to the loading scene.
class MyFarmLoader : public Object, public SceneTransferProvider, public GameStart::Farm {
public:
    void LoadMyFarm() override;  // nothing while a scene is being loaded
    void Transfer() override { LoadMyFarm(); }

private:
    Dependency<SceneLoading::SceneLoader> sceneLoader{this};
};

}
