#pragma once
#include "events/adventure/AdventureView.h"
#include "framework/core/BaseBehaviour.h"
#include "framework/core/Reference.h"
#include "ui/FarmViewEventQueue.h"

namespace Bramblewick {
class EventInterceptionOverlay;
class UiManager;
namespace SceneLoading {
class SceneLoader;
}
namespace Audio {
class AudioManager;
}
namespace Triggers {
class TriggerSystem;
}
namespace Farm::Terrain {
class TerrainController;
}
}

namespace Bramblewick::Events {

class AdventureCurrencyPanel;
class AdventureProgress;
class AdventureShopButton;
class AdventureStartClip;
class LevelPointerProviderBehaviour;
class WaypointSystem;

// The adventure's map as a whole. What has changed since the player saw it last goes through the scene's queue, one
// thing after the other.
class EventViewBehaviour : public BaseBehaviour, public AdventureView, private Farm::FarmViewEventGenerator {
public:
    void ActivateView() override;
    void ShowProgress(const AdventureChange& change) override;
    void ShowStageReward(const std::vector<RewardItem>& rewards) override;
    void ShowBoughtAnimal(const Farm::Info::AnimalInfo& animal) override;
    COMPONENT(EventViewBehaviour, BaseBehaviour, AdventureView)
    REFLECT(animalSpawnPoint, startClip)
protected:
    void OnStart() override { StartRoutine(Enter()); }

private:
    Engine::Routine Enter();
    void ShowGiven(int stages);
    bool IsGeneratorAlwaysReady() const override { return false; }  // the queue waits for the curtain

    Engine::Link<Engine::SceneObject> animalSpawnPoint{this};
    Engine::Link<AdventureStartClip> startClip{this};
    Reference<Farm::FarmViewEventQueue> queue{this};
    Reference<WaypointSystem> waypoints{this};
    Reference<LevelPointerProviderBehaviour> pointers{this};
    Reference<AdventureShopButton> shopButton{this};
    Reference<AdventureCurrencyPanel> counters{this};
    Reference<EventInterceptionOverlay> overlay{this};
    Reference<Farm::Terrain::TerrainController> terrain{this};
    Engine::Dependency<AdventureProgress> progress{this};
    Engine::Dependency<Audio::AudioManager> audio{this};
    Engine::Dependency<Triggers::TriggerSystem> triggers{this};
    Engine::Dependency<SceneLoading::SceneLoader> sceneLoader{this};
    Engine::Dependency<UiManager> uiManager{this};
};

}
