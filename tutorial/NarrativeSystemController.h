#pragma once
#include "framework/core/Callback.h"
#include "framework/core/Core.h"
#include "framework/core/Reference.h"
#include "tutorial/NarrativeDialogueSettings.h"

namespace Bramblewick {
namespace Farm {
class FarmViewEventQueue;
}
namespace Features {
class FeatureManager;
}
}  // namespace Bramblewick

namespace Bramblewick::Narrative {

class NarrativePanel;

// What the panel asks while a dialogue runs.
class NarrativeController {
public:
    virtual void TryShowNextPhrase() = 0;  // or the end, after the last one
    virtual void Skip() = 0;

protected:
    ~NarrativeController() = default;
};

// Finds the dialogue that belongs to what happens on the farm, and queues it there.
class NarrativeSystemController : public Engine::Object, public NarrativeEvent, public NarrativeController {
public:
    void OnInjected() override;
    void HandlePreviewAnimalEvent(AnimalAction action, AnimalType animal) override;
    void HandleAnimalEvent(AnimalAction action, AnimalType animal) override;
    void HandleBuildingEvent(BuildingAction action, BuildingType building, int level) override;
    void TryShowNextPhrase() override;
    void Skip() override { HideBlock(); }

    bool IsAvailable() const;
    bool HasActiveBlock() const { return activeBlock; }

private:
    void HandleEvent(const NarrativeBlock* block);
    void QueueNext();
    const CharacterPhrase* TakePhrase();
    void ShowBlock(Callback<> done);
    void HideBlock();
    void FinishBlock();

    std::vector<const NarrativeBlock*> waiting;   // in their order; who leaves before hears them when he is back
    const NarrativeBlock* activeBlock = nullptr;  // being played
    std::size_t activePhraseIdx = 0;              // the next one to show
    std::optional<AnimalBlockData> currentAnimalEvent;

    Engine::Dependency<Lodestar::Core> core{this};
    Engine::Dependency<NarrativeDialogueSettings> settings{this};
    Engine::Dependency<Features::FeatureManager> features{this};
    Lodestar::Reference<NarrativePanel> narrativePanel{this};
    Lodestar::Reference<Farm::FarmViewEventQueue> queue{this};
};

}  // namespace Bramblewick::Narrative
