#include "farm/world/terrain/TerrainController.h"
#include "engine/nav/PathFinding.h"
#include "farm/world/terrain/TerrainGrid.h"
#include "framework/core/SceneObjectPool.h"
#include <bit>

namespace Bramblewick::Farm::Terrain {

void TerrainController::Rescan() {
    KillScanRoutine();
    StartScanRoutine();
}

void TerrainController::StartScanRoutine() { scanRoutine = StartRoutine(Scan()); }

Engine::Routine TerrainController::Scan() { co_await Engine::PathFinding::Of(*this).ScanAsync(); }

void TerrainController::UpdateGraphUpdates(Callback<> onComplete) {
    for (auto& [animal, position] : grid->AnimalLockPositions()) {
        auto& area = graphUpdateScenes[animal];
        if (!area)
            area = objectPool->Get<Engine::NavArea>("animal_graph_update", graphUpdateContainer.get());
        area->blocks = false;
        area->tag = std::bit_width(unsigned(std::max(animal->PathTag(), 1))) - 1;
        area->outline.clear();
        area->size = Vec2(2 * animal->Radius());
        area->object().SetWorldPosition(position);
        area->Changed();
    }
    onComplete();
}

void TerrainController::RemoveAnimal(GridAnimal& animal) {
    if (auto known = graphUpdateScenes.extract(&animal); known && known.mapped())
        objectPool->Put(known.mapped()->object());
    grid->RemoveAnimalFromGrid(animal);
}

}
