/*
 * Declares the show for a bought animal, of which only the constructor and Perform are public.
 * Perform finds the animal with Newest, makes its view with CreateAnimal, then awaits Name and
 * Rejoice in turn. The types of other modules are only declared ahead, so their headers are needed
 * just where the show is carried out.
 */
#pragma once
#include "framework/core/Reference.h"
#include "kinds/AnimalType.h"
#include "ui/FarmViewEventQueue.h"

namespace Bramblewick {
class EventInterceptionOverlay;
class ScreenSpaceAnimalDialog;
namespace SceneObjectPooling {
class SceneObjectPool;
}
namespace Farm {
class AnimalController;
class CloseUpBackdrop;
class FarmControllerAnimalHandler;
namespace Camera {
class CameraController;
}
namespace Info {
struct AnimalInfo;
}
namespace MapObjects::Animals {
class AnimalView;
}
namespace Settings {
class FarmAnimalSettings;
class FarmObjectSettings;
}
namespace Terrain {
class TerrainGrid;
}
}
}

namespace Bramblewick::Events {

class AdventureCanvas;
class AnimalRenamePanel;

// An animal that has joined the farm is looked at and named, is happy about it, and runs off.
class ShowBoughtAnimal : public Farm::AbstractFarmViewEvent {
public:
    // spawnPoint: where it stands; what is shown is put below it.
    ShowBoughtAnimal(Farm::Info::AnimalType type, Engine::SceneObject& spawnPoint);
    Engine::Routine Perform() override;

private:
    // Null when the template, the spawn point or the view can't be had; controller has to be set
    // first.
    Farm::MapObjects::Animals::AnimalView* CreateAnimal();
    // The view is used again after the wait, so it must live until the routine has ended; the same
    // goes for Rejoice.
    Engine::Routine Name(Farm::MapObjects::Animals::AnimalView& animal);
    Engine::Routine Rejoice(Farm::MapObjects::Animals::AnimalView& animal);
    Farm::AnimalController* Newest() const;

    Farm::Info::AnimalType type;
    Engine::Ptr<Engine::SceneObject> spawnPoint;
    Engine::Ptr<Farm::AnimalController> controller;
    // One flag serves both Name and Rejoice, which works because they never run at the same time.
    bool actionComplete = false;
    Engine::Dependency<SceneObjectPooling::SceneObjectPool> objectPool{this};
    Engine::Dependency<Farm::Settings::FarmObjectSettings> templates{this};
    Engine::Dependency<Farm::Settings::FarmAnimalSettings> animalSettings{this};
    Engine::Dependency<Farm::FarmControllerAnimalHandler> farm{this, "MyFarm"};
    Reference<Farm::Camera::CameraController> camera{this};
    Reference<Farm::CloseUpBackdrop> backdrop{this};
    Reference<Farm::Terrain::TerrainGrid> terrainGrid{this};
    Reference<ScreenSpaceAnimalDialog> bubble{this};
    Reference<AnimalRenamePanel> renamePanel{this};
    // May be absent: Perform checks it before hiding and showing it.
    Reference<AdventureCanvas> canvas{this};
};

}
