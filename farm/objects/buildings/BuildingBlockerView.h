#pragma once
#include "farm/objects/buildings/BuildingView.h"

namespace Bramblewick {
namespace Audio {
class AudioManager;
}
namespace Farm::Camera {
class CameraController;
}
}

namespace Bramblewick::Farm::MapObjects::Buildings {

// The brambles over a land that isn't open yet.
class BuildingBlockerView : public BuildingView {
public:
    Engine::Event<> OnAreaUnlockStarted;  // they begin to go

    // The camera comes, leaves fly, the brambles go. onComplete: nothing is left of them.
    void Unlock(Callback<> onComplete);
    static void PlayFx(Engine::SceneObject& fxParent, Engine::Vec3 position);
    COMPONENT(BuildingBlockerView, BuildingView)
private:
    void Clear(Engine::Vec3 target, const Callback<>& onComplete);
    Reference<Camera::CameraController> cameraController{this};
    Reference<Terrain::TerrainGrid> grid{this};
    Dependency<SceneObjectPool> pool{this};
    Dependency<Audio::AudioManager> audio{this};
};

}
