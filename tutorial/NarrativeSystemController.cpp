#include "tutorial/NarrativeSystemController.h"
#include "engine/scene/SceneManager.h"
#include "framework/core/Log.h"
#include "framework/core/Tools.h"
#include "services/FeatureManager.h"
#include "tutorial/NarrativePanel.h"
#include "ui/FarmViewEvents.h"

namespace Bramblewick::Narrative {

void NarrativeSystemController::OnInjected() {
    core->onSceneLoaded.Add(this, [this] {
        if (Tools::IsFarmScene(world().scenes.ActiveScene()) && queue)
            for (std::size_t i = 0; i < waiting.size(); ++i)
                QueueNext();
    });
}

bool NarrativeSystemController::IsAvailable() const {
    return settings->IsActive() && features->IsFeatureEnabled(Features::Feature::NarrativeSystem);
}

void NarrativeSystemController::HandlePreviewAnimalEvent(AnimalAction action, AnimalType animal) {
    if (IsAvailable())
        currentAnimalEvent = {action, animal};
}

void NarrativeSystemController::HandleAnimalEvent(AnimalAction action, AnimalType animal) {
    if (!IsAvailable() || currentAnimalEvent != AnimalBlockData{action, animal})
        return;
    currentAnimalEvent.reset();
    HandleEvent(settings->GetBlock(action, animal));
}

void NarrativeSystemController::HandleBuildingEvent(BuildingAction action, BuildingType building, int level) {
    if (IsAvailable())
        HandleEvent(settings->GetBlock(action, building, level));
}

void NarrativeSystemController::HandleEvent(const NarrativeBlock* block) {
    if (!block)
        return;
    if (!block->phrases)
        return Log::Warning("Attention!!! Narrative block phrases are empty. block trigger");
    waiting.push_back(block);
    QueueNext();
}

void NarrativeSystemController::QueueNext() {
    auto show = [this](Callback<> done) { ShowBlock(std::move(done)); };
    queue->AddEvent(std::make_unique<Farm::ShowNarrativePhraseEvent>(Callback<Callback<>>{this, show}));
}

const CharacterPhrase* NarrativeSystemController::TakePhrase() {
    if (!activeBlock || activePhraseIdx >= activeBlock->phrases->size())
        return nullptr;
    return &(*activeBlock->phrases)[activePhraseIdx++];
}

void NarrativeSystemController::ShowBlock(Callback<> done) {
    if (waiting.empty())
        return done();  // it was queued twice: by the scene's start, and when that had come
    activeBlock = waiting.front();
    activePhraseIdx = 0;
    waiting.erase(waiting.begin());
    auto* panel = narrativePanel.get();
    auto* phrase = panel ? TakePhrase() : nullptr;
    if (phrase)
        return panel->ShowBlock(*phrase, std::move(done));
    FinishBlock();
    done();
}

void NarrativeSystemController::TryShowNextPhrase() {
    if (auto* phrase = TakePhrase())
        narrativePanel->ShowPhrase(*phrase);
    else
        HideBlock();
}

void NarrativeSystemController::HideBlock() {
    narrativePanel->HideBlock();
    FinishBlock();
}

void NarrativeSystemController::FinishBlock() {
    activeBlock = nullptr;
    activePhraseIdx = 0;
}

}  // namespace Bramblewick::Narrative
