#include "tutorial/TutorialController.h"
#include "engine/console/Console.h"
#include "tutorial/FarmTutorialPanel.h"

namespace Bramblewick::Tutorial {

std::vector<std::unique_ptr<TutorialBlock>> TutorialBlockContainer::GetTutorialBlocks() {
    std::vector<std::unique_ptr<TutorialBlock>> blocks;
    for (auto& type : blockTypeReferences)
        blocks.push_back(type.GetObject<TutorialBlock>(world()));
    return blocks;
}

void TutorialController::Activate(std::vector<std::unique_ptr<TutorialBlock>> blocks) {
    for (auto& block : blocks)
        tutorialBlocks.push_back(std::move(block));
    for (auto& block : tutorialBlocks)
        block->Init();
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
        triggerSystem->ChangeBlockStatus(block->BlockId, Triggers::BlockStatus::FINISHED);
    if (auto* panel = TutorialPanel())
        panel->Hide(false);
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
