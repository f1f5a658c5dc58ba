#include "tutorial/Match3TutorialController.h"
#include "match3/mechanics/Match3GameController.h"
#include "match3/view/Match3Input.h"
#include "match3/view/MatchLevel.h"
#include "tutorial/FarmTutorialPanel.h"

namespace Bramblewick::Tutorial {

void Match3TutorialController::OnStart() {
    if (playerState->InEvent())
        DoAfterDelay(2.5f, [this] { ShowAnimatedTutorial(); });
    else
        Activate(match3Tutorials->GetTutorialBlocks());
}

bool Match3TutorialController::HaveTutorialsInProgress() const {
    if (playerState->InEvent())
        return animated->IsShowingTutorial();
    return std::ranges::any_of(tutorialBlocks, [&](auto& block) {
        auto& id = block->BlockId;
        return triggerSystem->HasBlock(id) && triggerSystem->IsBlockActive(id) &&
            triggerSystem->GetBlockStatus(id) == Triggers::BlockStatus::IN_PROGRESS;
    });
}

void Match3TutorialController::SkipTutorial() {
    TutorialController::SkipTutorial();
    if (auto* game = level ? level->Game() : nullptr)
        game->level.view.SwapDenied = false;
    if (inputController)
        inputController->ClearProcessedPoints();
}

}
