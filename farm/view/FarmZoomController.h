/*
 * Declares the scene component that carries out the farm's camera close-ups, for animals as well
 * as for buildings. Callers reach it through FarmZoomHandler, the interface it is registered with
 * in the module. A close-up spans several calls, so its state is kept in fields between them: the
 * animals that are held, the animal being bought and the zoom to return to. The camera, the
 * panels, the terrain input and the other farm handlers are reached through injected references.
 */
#pragma once
#include "farm/world/FarmViewHandlers.h"
#include "farm/world/terrain/CameraController.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Offered.h"
#include "framework/core/Reference.h"

namespace Bramblewick {
// Forward declarations are enough for these classes, because they appear below only as template
// arguments of links and injected fields. CameraController.h has to be included, since
// oldZoomParam stores one of its nested types by value.
class EventInterceptionOverlay;
class ManualParticleEmitter;
namespace Audio {
class AudioManager;
}
namespace Narrative {
class NarrativeEvent;
}
namespace Triggers {
class TriggerSystem;
}
}

namespace Bramblewick::Farm {

class FarmControllerAnimalHandler;
class FarmViewEventQueue;
class CloseUpBackdrop;
namespace Settings {
class FarmAnimalSettings;
}
namespace Terrain {
class TerrainGrid;
class TerrainInputHandler;
}
namespace UI {
class AnimalPanel;
class FarmPanel;
}

// Leads into the close-up of one animal and out of it. Whatever ZoomAnimal takes away, UnlockCamera brings back.
class FarmZoomController : public BaseBehaviour, public FarmZoomHandler, public FarmViewActivatedBehaviour {
public:
    void Activate() override;
    void ZoomAnimal(AnimalView& animal, Wishes::WishInteractor* interactor, AnimalPanelState state) override;
    void ZoomAnimalToAction(Engine::SceneObject& owner, AnimalPanelState action, bool saveZoom) override;
    void UnZoomAnimalToAction() override;
    void UnlockCamera(AnimalView& animal, Callback<> onComplete) override;
    // Returns nothing about the outcome. Whatever has to follow the purchase belongs in
    // onComplete, not after the call.
    void PerformBuyZoom(
        AnimalView& animal, const std::string& textKey, Callback<> onComplete, AnimalPanelState state) override;
    void OnZoomInBuilding(BuildingView& building) override;
    void ZoomOutBuilding() override;
    void OnZoomOutBuilding() override;

    COMPONENT(FarmZoomController, BaseBehaviour, FarmZoomHandler, FarmViewActivatedBehaviour)
    REFLECT(setupEmitter, offsetRenameAnimalPos, offsetRenameAnimalAngle, offsetAccessorySelectAnimalPos,
        offsetAccessorySelectAnimalAngle)
private:
    // Offset and angle are arguments, so one method can serve each of the offset pairs below.
    void LockOn(AnimalView& animal, Engine::Vec3 offset, Engine::Vec3 angle, Callback<> onComplete);
    void Land(AnimalView& animal, const std::string& textKey, const Callback<>& onComplete, AnimalPanelState state);
    void Named(const std::string& textKey, const Callback<>& onComplete);
    void FinishBuying();
    void SelectAnotherWish();
    void Hold(AnimalView& animal);
    void LetGo(AnimalView* but = nullptr);
    void Watch(AnimalView& animal);
    void Forget(AnimalView& animal);

    Engine::Link<ManualParticleEmitter> setupEmitter{this};  // where a new animal lands
    // For a camera ten units away.
    Engine::Vec3 offsetRenameAnimalPos{2.5f, 0, 4}, offsetRenameAnimalAngle{10, 0, 0};
    // Starts with the same numbers as the rename pair but is reflected separately, so either view
    // can be tuned without moving the other.
    Engine::Vec3 offsetAccessorySelectAnimalPos{2.5f, 0, 4}, offsetAccessorySelectAnimalAngle{10, 0, 0};
    // Stored because Named and FinishBuying take no animal as an argument, while PerformBuyZoom
    // and Land do.
    Engine::Ptr<AnimalView> animalBeingBought;
    std::vector<Engine::Ptr<AnimalView>> held;  // during the close-up; who is caught in brambles stays there after it
    bool isNamed = false;                       // the one being bought
    // There is room for one zoom only, so saving a second one replaces the first.
    Camera::CameraController::CurrentZoomParam oldZoomParam;

    Reference<Camera::CameraController> camera{this};
    Reference<UI::AnimalPanel> animalPanel{this};
    Reference<UI::FarmPanel> farmPanel{this};
    Reference<FarmViewEventQueue> queue{this};
    Reference<Terrain::TerrainGrid> terrain{this};
    Reference<Terrain::TerrainInputHandler> terrainInput{this};
    Reference<FarmVisibilityHandler> visibility{this};
    Reference<FarmViewIndicatorsHandler> indicators{this};
    Reference<FarmViewAnimalsHandler> animals{this};
    Reference<FarmViewBuildingsHandler> buildings{this};
    Reference<EventInterceptionOverlay> overlay{this};
    Reference<CloseUpBackdrop> backdrop{this};
    Dependency<Settings::FarmAnimalSettings> animalSettings{this};
    Dependency<Triggers::TriggerSystem> triggers{this};
    Dependency<Audio::AudioManager> audio{this};
    Offered<Narrative::NarrativeEvent> narrative{this};
    // The key is the same one that BaseShopController uses for the handler to which it adds a
    // bought animal.
    Dependency<FarmControllerAnimalHandler> farmAnimals{this, "MyFarm"};
};

}
