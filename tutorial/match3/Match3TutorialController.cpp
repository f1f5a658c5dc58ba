#include "tutorial/match3/Match3TutorialController.h"
#include "match3/view/MatchLevel.h"
#include "tutorial/FarmTutorialPanel.h"
#include "tutorial/match3/MatchBlock.h"

namespace Bramblewick::Tutorial {

void Match3TutorialController::OnStart() {
    if (match3->IsSagaLevel())
        return TeachLevel();
    animated->BeginLevel();
    level->Game()->OnMatchStarted.Add(this, [this] {  // the goals have been shown; once more when all is ready
        level->Game()->level.view.SwapDenied = animated->IsShowingTutorial();
        ShowAnimatedTutorial();
    });
}

void Match3TutorialController::TeachLevel() {
    auto blocks = match3Tutorials->GetTutorialBlocks();
    for (auto& lesson : MatchLessons()) {
        blocks.push_back(std::make_unique<MatchBlock>(lesson));
        blocks.back()->SetWorld(world());
        core->BuildUp(*blocks.back());
    }
    match3->OnLevelWon.Add(this, [this](const Reward&) { End(true); });
    match3->OnLevelLose.Add(this, [this](bool) { End(false); });
    match3->OnLevelQuit.Add(this, [this] { End(false); });
    Activate(std::move(blocks));
}

bool Match3TutorialController::HaveTutorialsInProgress() const {
    if (!match3->IsSagaLevel())
        return animated->IsShowingTutorial();
    return std::ranges::any_of(tutorialBlocks, [](auto& block) { return block->IsInProgress(); });
}

}
