#pragma once
#include "farm/world/terrain/GridObjects.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"

namespace Engine {
class NavArea;
}

namespace Bramblewick::SceneObjectPooling {
class SceneObjectPool;
}

namespace Bramblewick::Farm::Terrain {

class TerrainGrid;

// Keeps the map for those who walk up to date with what stands on the farm.
class TerrainController : public BaseBehaviour {
public:
    Engine::Link<Engine::SceneObject> graphUpdateContainer{this};  // holds the animals' areas

    void Activate() { BuildUp(); }
    void Rescan();  // anew; the game goes on meanwhile
    void StartScanRoutine();
    void KillScanRoutine() { StopRoutine(scanRoutine); }
    // Lays an area with each animal's own tag around the point that it keeps.
    void UpdateGraphUpdates(Callback<> onComplete);
    void RemoveAnimal(GridAnimal& animal);

    COMPONENT(TerrainController, BaseBehaviour)
    REFLECT(graphUpdateContainer)
private:
    Engine::Routine Scan();
    Reference<TerrainGrid> grid{this};
    Dependency<SceneObjectPooling::SceneObjectPool> objectPool{this};
    std::map<GridAnimal*, Engine::Ptr<Engine::NavArea>> graphUpdateScenes;
    Engine::RoutineHandle scanRoutine;
};

}
