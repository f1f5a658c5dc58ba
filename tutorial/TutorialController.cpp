#include "tutorial/TutorialController.h"
#include "engine/console/Console.h"
#include "framework/core/Log.h"
#include "tutorial/FarmTutorialPanel.h"

namespace Bramblewick::Tutorial {

std::vector<std::unique_ptr<TutorialBlock>> TutorialBlockContainer::GetTutorialBlocks() {
    std::vector<std::unique_ptr<TutorialBlock>> blocks;
    for (auto& type : blockTypeReferences)
        try {
            blocks.push_back(type.GetObject<TutorialBlock>(world()));
        } catch (const std::exception& error) {
            Log::Error("A lesson is left out: " + type.Name() + ": " + error.what());
        }
    return blocks;
}

void TutorialController::Activate(std::vector<std::unique_ptr<TutorialBlock>> blocks) {
    for (auto& block : blocks)
        tutorialBlocks.push_back(std::move(block));
    std::erase_if(tutorialBlocks, [](auto& block) {
        try {
            block->Init();
            return false;
        } catch (const std::exception& error) {
            Log::Error("The lesson " + block->BlockId + " is left out: " + error.what());
            return true;
        }
    });
    CheckTriggers();
    if (std::exchange(isActivated, true))
        return;
    Engine::Console::Of(*this).Add(this, "SkipTutorial", "Ends all lessons of this scene", [this] { SkipTutorial(); });
    triggerSystem->TriggerReady.Add(this, [this](const std::string&) { CheckTriggers(); });
    core->onStop.Add(this, [this] { Dispose(); });
}

void TutorialController::CheckTriggers() {
    for (std::size_t i = 0; i < tutorialBlocks.size(); ++i)
        tutorialBlocks[i]->CheckTriggers();
}

void TutorialController::SkipTutorial() {
    for (auto& block : tutorialBlocks)
        block->Finish();
    if (auto* panel = TutorialPanel())
        panel->DropAll();
}

void TutorialController::End(bool learnt) {
    triggerSystem->TriggerReady.Remove(this);  // the next level's events come while this scene still stands
    std::vector<TutorialBlock*> begun;
    for (auto& block : tutorialBlocks)
        if (block->IsInProgress())
            begun.push_back(block.get());
    for (auto* block : begun)
        learnt ? block->Finish() : block->BreakOff();
    if (auto* panel = TutorialPanel())
        panel->DropAll();
}

void TutorialController::Dispose() {
    if (!std::exchange(isActivated, false))
        return;
    Engine::Console::Of(*this).Remove(this);
    triggerSystem->TriggerReady.Remove(this);
    core->onStop.Remove(this);
    for (auto& block : tutorialBlocks)
        block->OnDestroy();
}

}
